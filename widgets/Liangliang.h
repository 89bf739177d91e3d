#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/Sound.h"

enum class Mood { Happy, Glad, Sorry, Thinking, Pointing, Asleep };
CHOICES(Mood, Happy, Glad, Sorry, Thinking, Pointing, Asleep)

// 亮亮: it breathes and blinks, looks where the finger is, and wonders when nothing is touched for long. Tell it what
// happened, and it answers. One on a screen.
//
//     Liangliang  at=-350,-655 use=Controls/Liangliang
//       + Liangliang  says=谁没有双胞胎？
class Liangliang : public Component {
public:
    FIELDS(mood, says, patience, poses, tilts, rig, body, light, head, eyes, lids, pupils, mouth, bubble, words)
    METHODS(Feel, PointAt, Say, Interject, Resume, SpeakWith, OpenBubble, Bubble, Near)
    STATE(interrupted, now, feeling, speaking, resuming, voice, target, touched, finger, looking)

    void Feel(Mood felt, float seconds = 0.8f); // for so long; then as before
    void PointAt(Ref<Object> piece, float seconds = 1.5f);
    void Say(std::string_view text); // in its bubble, which is as wide as the text; "": none
    // The same for so many seconds, 0 being until Resume(): then what was there before is back.
    void Interject(std::string_view text, float seconds = 0);
    void Resume();
    void SpeakWith(Ref<Sound> heard);    // Its mouth moves while that is heard.
    Ref<Object> OpenBubble(float width); // for something else to be put into it
    Ref<Object> Bubble() const { return bubble; }

    static Ref<Liangliang> Near(const Object& piece); // on the same screen; there may be none

    void Created() override;
    void Enabled() override;
    void Update() override;
    void Changed() override;

    Mood mood = Mood::Happy; // when nothing happens

private:
    void Show(Mood shown);
    void Look(Vec2 wanted);
    Vec2 Wanted();
    Routine Blink();
    Routine Speak();

    std::string says;
    float patience = 10;       // so many seconds without a finger, and it wonders; 0: never
    std::vector<Sprite> poses; // by mood, and the one that speaks
    std::vector<float> tilts;  // of their heads, in degrees
    Ref<Object> rig, head, eyes, lids, mouth, bubble;
    Ref<Picture> body, light;
    std::vector<Ref<Object>> pupils;
    Ref<Label> words;
    struct Content {
        FIELDS(says, width, shown)
        std::string says;
        float width;
        std::vector<Ref<Object>> shown; // none: the bubble was shut
    };
    std::optional<Content> interrupted; // by what it interjects

    Mood now = Mood::Happy;
    RoutineRef feeling, speaking, resuming;
    Ref<Sound> voice;
    Ref<Object> target;   // that it points at
    double touched = 0;   // when a finger was seen last
    Vec2 finger, looking; // where that was; how its eyes are turned, 1 being as far as they go
};
