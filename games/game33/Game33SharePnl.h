#pragma once
#include "games/game33/Game33MapManager.h"
#include "stage/HotFix.h"
#include "stage/Label.h"

// The finished picture with its painter's name. It goes into the photo album, and to friends.
class Game33SharePnl : public Component {
public:
    FIELDS(shareImg, title, card, album, qrPanl)
    METHODS(OpenSharePnl, IsOpen, Taken)
    void OpenSharePnl(const Game33ItemModel& picture, const Game33ItemModel& atFirst, const std::string& name);
    bool IsOpen() const { return object->IsActive(); }

private:
    void Taken(const Pixels& screen);
    void ShowCode();

    Ref<Game33MapManager> shareImg;
    Ref<Label> title;
    Ref<Object> card, album; // album: the part of the screen that goes there
    Ref<Object> qrPanl;      // leads friends to the app
};
