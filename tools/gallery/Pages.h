#pragma once
#include "stage/InputField.h"
#include "stage/Label.h"
#include "stage/Slider.h"
#include "stage/Sound.h"
#include "stage/Tween.h"
#include "widgets/AnnularSlider.h"
#include "widgets/HollowOutMask.h"
#include "widgets/NuviAnim.h"

// What the gallery's pages do besides showing things

// Counts the taps on its buttons.
class TapCounter : public Component {
public:
    FIELDS(buttons, label)
    void Started() override;

private:
    std::vector<Ref<Button>> buttons;
    Ref<Label> label;
    int taps = 0;
};

// Answers whoever writes a name.
class Greeting : public Component {
public:
    FIELDS(field, answer)
    void Started() override;

private:
    Ref<InputField> field;
    Ref<Label> answer;
};

// Lets each runner cover the same way in the same time, with an easing of its own.
class EaseRace : public Component {
public:
    FIELDS(runners, eases, way, seconds, start, flyer, flight)
    void Started() override;
    void Enabled() override { Run(); }

private:
    void Run();

    std::vector<Ref<Object>> runners;
    std::vector<Ease> eases;
    float way = 500, seconds = 1.2f;
    Ref<Button> start;
    Ref<Object> flyer;
    std::vector<Ref<Object>> flight; // the places that it passes
};

// Breathes while it is seen.
class Breath : public Component {
public:
    void Enabled() override;
    void Disabled() override;
};

// A player with its buttons, and a bar that shows how far the song is.
class Jukebox : public Component {
public:
    FIELDS(player, songs, names, title, bar, time, length, play, back, next, icon, playing, paused)
    void Started() override;
    void Update() override;

private:
    void Choose(int song);
    void OnPlay();

    Ref<Sound> player;
    std::vector<Clip> songs;
    std::vector<std::string> names;
    Ref<Label> title, time, length;
    Ref<Slider> bar;
    Ref<Picture> icon;
    Ref<Button> play, back, next;
    Sprite playing, paused;
    int song = 0;
};

// Its button shows another template over everything; the back key closes that.
class Opener : public Component {
public:
    FIELDS(screen)
    void Started() override;

private:
    std::string screen;
    Ref<Object> opened;
};

// Asks for a turn of the ring, each time the other way.
class TurnGame : public Component {
public:
    FIELDS(ring, answer)
    void Started() override;

private:
    void Ask();

    Ref<AnnularSlider> ring;
    Ref<Label> answer;
    int way = 0;
};

// Fills a wheel with numbers, and lets those beside the chosen one fade.
class NumberWheel : public Component {
public:
    FIELDS(last, chosen)
    void Started() override;

private:
    int last = 9, chosen = 0;
};

// Lets the cards beside the one in the middle shrink.
class CardRow : public Component {
public:
    void Started() override;

private:
    void Shrink();
};

// Pages of levels, made of the first one
class LevelPages : public Component {
public:
    void Started() override;
};

// Darkens the page but for one thing after the other; a tap on that goes on.
class Spotlight : public Component {
public:
    FIELDS(open, mask, targets)
    void Started() override;

private:
    void Next();

    Ref<Button> open;
    Ref<HollowOutMask> mask;
    std::vector<Ref<Object>> targets;
    size_t next = 0;
};

// Plays all animations of its page again.
class Replay : public Component {
public:
    FIELDS(button)
    void Started() override;

private:
    Ref<Button> button;
};

// Lets a number roll up to its value whenever it is shown.
class NumberRoll : public Component {
public:
    FIELDS(value, format)
    void Enabled() override;

private:
    float value = 0;
    std::string format;
};

// Something new behind a button, until it is tapped; and then again.
class RedDot : public Component {
public:
    FIELDS(bell)
    void Started() override;

private:
    Ref<Object> bell;
};

// The mascot greets whoever taps it.
class Greeter : public Component {
public:
    FIELDS(mascot)
    void Started() override;

private:
    Ref<NuviAnim> mascot;
};
