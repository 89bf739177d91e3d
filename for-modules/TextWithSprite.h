#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class SequenceAnimation;

// A question with its picture below, or a speaker where it is only heard. It is as high as what it holds.
//     Ask TextWithSprite text=Ask/Text image=Ask/Image vadioAnim=Ask/Speaker playingObj=… parsingObj=… seqAnim=…
class TextWithSprite : public Component {
public:
    FIELDS(text, image, vadioAnim, playingObj, parsingObj, seqAnim, textImageSpace, isCanReplayAudio)
    METHODS(SetData, SetAudioAnimStatus, ReplayAudio, RefreshView, onReplay)
    STATE(isAutoResize, isHasImage)

    void Created() override;
    void SetData(const std::string& words, const Sprite& picture, bool isAutoResize = true);
    void SetAudioAnimStatus(bool isPlaying);
    void ReplayAudio();
    void RefreshView();
    Event<> onReplay; // The speaker was tapped.

private:
    Ref<Label> text;
    Ref<Picture> image;
    Ref<Object> vadioAnim, playingObj, parsingObj; // the speaker, and what it shows while it speaks and is silent
    Ref<SequenceAnimation> seqAnim;
    int textImageSpace = 40;
    bool isCanReplayAudio = false; // It has a speaker in place of a picture.
    bool isAutoResize = true, isHasImage = false;
};
