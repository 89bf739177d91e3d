#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "utils/Json.h"
#include "widgets/ShapedImages.h"

class GameListMeditationGroup;
class GameListMeditationPnl;

// A piece of quiet music: a tap opens the rest room with it.
class GameMusicItem : public Component {
public:
    FIELDS(pnl, icon, nameTxt, effectTxt, playBtn, cacheMark, id, childId, iconName)
    METHODS(Init, Click, IsSelf, RefreshCacheStatu)

    void Started() override;
    void Init(const Json& row, Ref<GameListMeditationGroup> group);
    void Click();
    bool IsSelf(int music, int track) const { return music == id && track == childId; }
    void RefreshCacheStatu(bool isCache);

    int id = -1, childId = -1; // the scene, and the track in the narrator's voice that the child likes
    std::string iconName;

private:
    void Play();

    Ref<GameListMeditationPnl> pnl;
    Ref<CircleImage> icon;
    Ref<Label> nameTxt, effectTxt;
    Ref<Object> playBtn, cacheMark; // mark: it is on the device.
};
