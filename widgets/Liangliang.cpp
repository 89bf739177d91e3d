/*
 * Animates a figure that shows moods, follows the finger with its eyes and talks through a bubble.
 * Show is the one place that sets pose, tilt, eyes and mouth; mood is what it returns to, and now
 * is what it shows. Timers end a feeling or an interjection, while Update handles breath, boredom
 * and gaze. Say and OpenBubble drop whatever an interjection had set aside, so that new content is
 * not replaced by old.
 */
#include "widgets/Liangliang.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include "stage/Tween.h"
#include <numbers>

COMPONENT(Liangliang, Component)

constexpr size_t speakingPose = 6; // after those of the moods

// 0 to 1, and not from Random: how it blinks changes no game.
static float Chance() { return float(std::fmod(Clock::now * 77.7, 1)); }

void Liangliang::Created()
{
    if (!bubble->IsActive()) // else the game has put something into it already
        Say(says);
}

void Liangliang::Changed()
{
    if (object->IsShown()) {
        Say(says);
        Show(mood);
    }
}

void Liangliang::Enabled()
{
    // Counts as a touch, so that its patience starts afresh whenever it appears.
    touched = Clock::now;
    Show(mood);
    Start(Blink());
}

// ---- What it feels ----

void Liangliang::Feel(Mood felt, float seconds)
{
    HOTFIX(felt, seconds);
    // The timer of an earlier feeling would otherwise cut this one short.
    Stop(feeling);
    Show(felt);
    feeling = After(seconds, [this] { Show(mood); });

    const Ref<Object> piece = body->object;
    // Has to come before home is read: a hop still under way would make a point in mid-air the new
    // resting place.
    Tween::FinishAll(*piece);
    Tween::FinishAll(*light->object);
    const Vec2 home = piece->At();
    const float flare = felt == Mood::Glad ? 1.5f : felt == Mood::Sorry ? 0.5f : 1.1f;
    Sequence(ScaleTo(light, flare, 0.2f), ScaleTo(light, 1, 0.5f));
    // Crouch, leap, landing, crouch and recovery take 0.07 + 0.16 + 0.14 + 0.07 + 0.16 = 0.6
    // seconds, less than the 0.8 a feeling lasts by default.
    if (felt == Mood::Glad)
        Sequence(ScaleTo(piece, { 1.06f, 0.92f, 1 }, 0.07f),
            Together(MoveTo(piece, home + Vec2 { 0, 70 }, 0.16f), ScaleTo(piece, { 0.97f, 1.05f, 1 }, 0.16f)),
            MoveTo(piece, home, 0.14f).With(Ease::InQuad), ScaleTo(piece, { 1.04f, 0.95f, 1 }, 0.07f),
            ScaleTo(piece, 1, 0.16f));
    else if (felt == Mood::Sorry) // It nods.
        Sequence(ScaleTo(piece, { 1.02f, 0.95f, 1 }, 0.2f), ScaleTo(piece, 1, 0.25f));
}

void Liangliang::PointAt(Ref<Object> piece, float seconds)
{
    HOTFIX(piece, seconds);
    Feel(Mood::Pointing, seconds);
    // Set after Feel, because Show clears the target. The same clearing ends the pointing when the
    // time is up.
    target = piece;
}

void Liangliang::Show(Mood shown)
{
    now = shown;
    target = nullptr;
    // Glad and Sorry keep their own pose even while a voice is heard; any other mood gives way to
    // the speaking one.
    const bool speaks = speaking.IsRunning() && shown != Mood::Glad && shown != Mood::Sorry;
    const size_t pose = speaks ? speakingPose : size_t(shown);
    const bool isAwake = speaks || (shown != Mood::Glad && shown != Mood::Asleep); // The others have eyes of their own.
    // The order of Mood is the index, 0 to 5, with 6 for speaking. Both lists need all seven
    // entries, as at() throws beyond the end.
    body->SetSprite(poses.at(pose));
    head->SetAngle(tilts.at(pose));
    head->SetActive(isAwake);
    mouth->SetActive(speaks);
}

// ---- Its eyes ----

void Liangliang::Update()
{
    HOTFIX();
    constexpr float breath = 2.6f, deep = 0.0125f, drawn = 600;
    const float phase = float(std::fmod(Clock::now, breath)) / breath * 2 * std::numbers::pi_v<float>;
    const float scale = object->Area().Width() / drawn;
    // Drawn for a width of 600, it is halved at 300. Breath stretches only the height, by up to
    // 2.5 percent every 2.6 seconds.
    rig->SetScale({ scale, scale * (1 + deep * (1 - std::cos(phase))), 1 });

    if (!Input::Fingers().empty()) {
        finger = Input::Fingers().front().at;
        touched = Clock::now;
        // Only a figure whose standing mood is Happy is woken from its thoughts; one set to
        // Thinking stays so.
        if (now == Mood::Thinking && mood == Mood::Happy)
            Show(mood);
    } else if (now == Mood::Happy && mood == Mood::Happy && patience > 0 && Clock::now - touched > patience) {
        Show(Mood::Thinking);
    }
    Look(Wanted());
}

Vec2 Liangliang::Wanted()
{
    constexpr float remembers = 1.5f; // seconds
    const bool isTouched = Clock::now - touched < remembers;
    if (!target && !isTouched)
        return now == Mood::Thinking ? Vec2 { 0.5f, 0.9f } : now == Mood::Sorry ? Vec2 { 0, -0.7f } : Vec2 {};
    const Vec2 way = (target ? target->WorldAt().Flat() : finger) - head->WorldAt().Flat();
    constexpr float near = 200; // What is so close is looked at with less turned eyes.
    // Something 100 away gives a length of 0.5; from 200 on it is 1.
    return way / std::max(way.Length(), near);
}

void Liangliang::Look(Vec2 wanted)
{
    constexpr float quick = 14;
    constexpr Vec2 reach { 7, 8 };
    // Covers about 23 percent of what is left in a sixtieth of a second. The limit of 1 keeps a
    // long frame from overshooting.
    looking += (wanted - looking) * std::min(1.f, quick * Clock::step);
    for (const Ref<Object>& pupil : pupils)
        pupil->SetAt(looking * reach);
}

Routine Liangliang::Blink()
{
    while (true) {
        WAIT(Seconds(3 + Chance() * 2));
        for (const bool isShut : { true, false }) {
            lids->SetActive(isShut);
            eyes->SetActive(!isShut);
            WAIT(Seconds(0.12f));
        }
    }
}

// ---- What it says ----

void Liangliang::Say(std::string_view text)
{
    HOTFIX(text);
    says = text;
    // A later Resume() then finds nothing to bring back over this text.
    interrupted = {};
    if (text.empty())
        return bubble->SetActive(false);
    // Saying the same again does not make the bubble pop anew.
    if (bubble->IsActive() && words->object->IsActive() && words->Text() == text)
        return;
    constexpr float edges = 110, least = 260, most = 620;
    words->SetText(text);
    // A text 100 wide gets 260, one of 400 gets 510 and one of 800 gets 620. This hides every
    // child, so the words are switched on afterwards.
    OpenBubble(std::clamp(words->PreferredWidth() + edges, least, most));
    words->object->SetActive(true);
}

void Liangliang::Interject(std::string_view text, float seconds)
{
    HOTFIX(text, seconds);
    Content before { says, bubble->Size().x, {} };
    for (const Ref<Object>& child : bubble->Children())
        if (child->IsActive() && bubble->IsActive())
            before.shown.push_back(child);
    // A second interjection keeps what the first one set aside, so the end leads back to the
    // original and not to the first interjection.
    if (interrupted)
        before = *interrupted;
    Say(text);
    // Only now, since Say clears it.
    interrupted = std::move(before);
    Stop(resuming);
    if (seconds > 0)
        resuming = After(seconds, [this] { Resume(); });
}

// Unless something new has been said since
void Liangliang::Resume()
{
    HOTFIX();
    if (!interrupted)
        return;
    // Taken out before OpenBubble, which empties the member.
    const Content before = *std::exchange(interrupted, {});
    says = before.says;
    if (before.shown.empty())
        return bubble->SetActive(false);
    words->SetText(says);
    OpenBubble(before.width);
    for (const Ref<Object>& child : before.shown)
        if (child)
            child->SetActive(true);
}

Ref<Object> Liangliang::OpenBubble(float width)
{
    HOTFIX(width);
    interrupted = {};
    for (const Ref<Object>& child : bubble->Children())
        child->SetActive(false);
    bubble->SetActive(true);
    bubble->SetSize({ width, bubble->Size().y });
    // An earlier pop is finished first, so that two do not scale the bubble at once.
    Tween::FinishAll(*bubble);
    ScaleTo(bubble, 1, 0.3f).From(0.6f).With(Ease::Pop);
    return bubble;
}

Ref<Liangliang> Liangliang::Near(const Object& piece)
{
    HOTFIX_STATIC(piece);
    // Climbs from the parent and searches below each ancestor, so the one sharing the closest
    // ancestor is found first.
    for (Ref<Object> above = piece.Parent(); above; above = above->Parent())
        if (const Ref<Liangliang> found = above->FindBelow<Liangliang>())
            return found;
    return nullptr;
}

void Liangliang::SpeakWith(Ref<Sound> heard)
{
    HOTFIX(heard);
    voice = heard;
    Stop(speaking);
    if (!object->IsShown())
        return;
    speaking = Start(Speak());
    // Comes after the start, because Show asks whether speaking is running to choose pose and
    // mouth.
    Show(now);
}

Routine Liangliang::Speak()
{
    // The sound is first asked a frame later, so it may also be started just after SpeakWith in
    // the same frame.
    WAIT(NextFrame());
    while (voice && voice->IsPlaying()) {
        mouth->SetScale({ 1, 0.3f + 0.7f * Chance(), 1 });
        WAIT(Seconds(0.11f));
    }
    // Put off until this routine has ended: called from here, Show would still find it running and
    // leave the mouth on.
    After(0, [this] { Show(now); });
}
