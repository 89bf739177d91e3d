/*
 * Gives the gallery's pages their behaviour, with one small component for each kind of
 * demonstration. Started usually fills in what the template leaves open and connects handlers, and
 * from then on events drive the work; Breath and NumberRoll act on being enabled instead. The
 * components do not call each other. Their fields name the parts of the template they work on,
 * while some look up children by type or by name, so those must exist there.
 */
#include "tools/gallery/Pages.h"
#include "framework/RedManager.h"
#include "stage/Group.h"
#include "stage/Input.h"
#include "stage/Layout.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include "widgets/CommonAnimation.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/PanelScrollRect.h"
#include "widgets/ScrollRectChildCenter.h"
#include "widgets/TextUtils.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(TapCounter, Component)
COMPONENT(Greeting, Component)
COMPONENT(EaseRace, Component)
COMPONENT(Breath, Component)
COMPONENT(Jukebox, Component)
COMPONENT(Opener, Component)
COMPONENT(TurnGame, Component)
COMPONENT(NumberWheel, Component)
COMPONENT(CardRow, Component)
COMPONENT(LevelPages, Component)
COMPONENT(Spotlight, Component)
COMPONENT(Replay, Component)
COMPONENT(NumberRoll, Component)
COMPONENT(RedDot, Component)
COMPONENT(Greeter, Component)

void TapCounter::Started()
{
    // All buttons add to the same count.
    for (const Ref<Button>& button : buttons)
        button->onClick.Add(this, [this] { label->SetText(fmt::format("点了 {} 下", ++taps)); });
}

void Greeting::Started()
{
    field->onChange.Add(this, [this] {
        answer->SetText(field->Text().empty() ? "你叫什么名字？" : fmt::format("你好，{}！", field->Text()));
    });
}

void EaseRace::Started() { start->onClick.Add<&EaseRace::Run>(this); }

void EaseRace::Run()
{
    // A race can be started again while one is running, so old tweens are stopped first, or two
    // would move the same runner. With a way of 500 each goes from -250 to 250 at its own height.
    // There must be an easing for every runner, as at() throws otherwise.
    for (size_t i = 0; i < runners.size(); ++i) {
        Tween::StopAll(*runners[i]);
        const float y = runners[i]->At().y;
        MoveTo(runners[i], { way / 2, y }, seconds).From(Vec2 { -way / 2, y }).After(0.4f).With(eases.at(i));
    }
    Tween::StopAll(*flyer);
    std::vector<Vec2> points;
    for (const Ref<Object>& place : flight)
        points.push_back(place->At());
    // Puts the flyer back at the start of its path, which needs at least one place.
    flyer->SetAt(points.front());
    MoveAlong(flyer, points, 4).With(Ease::InOut);
}

void Breath::Enabled() { ScaleTo(this, Vec3 { 1, 1.025f, 1 }, 1.3f).With(Ease::Breath).Swing(); }
// Ends the swinging, so that showing the object again does not add a second one.
void Breath::Disabled() { Tween::StopAll(*object); }

void Jukebox::Started()
{
    play->onClick.Add<&Jukebox::OnPlay>(this);
    back->onClick.Add(this, [this] { Choose(song - 1); });
    next->onClick.Add(this, [this] { Choose(song + 1); });
    // The song jumps only when the bar is let go, not all along the drag.
    bar->onRelease.Add(this, [this] { player->SetPosition(bar->Value()); });
    title->SetText(names.at(0));
}

void Jukebox::Choose(int other)
{
    const int count = int(songs.size());
    // Wraps round at both ends: of three songs, -1 gives (−1 + 3) % 3 = 2, and 3 gives 0.
    song = (other + count) % count;
    title->SetText(names.at(song));
    player->Play(songs[song]);
}

void Jukebox::OnPlay()
{
    // A position above 0 without sound means a paused song, which goes on from there; at 0 the
    // song is started from its beginning.
    if (player->IsPlaying())
        player->Pause();
    else if (player->Position() > 0)
        player->Resume();
    else
        Choose(song);
}

// Drops fractions and pads the seconds: 125.7 becomes 2:05.
static std::string Minutes(float seconds) { return fmt::format("{}:{:02}", int(seconds) / 60, int(seconds) % 60); }

void Jukebox::Update()
{
    const float seconds = songs[song].Seconds();
    bar->SetMost(seconds);
    // While the bar is pressed it belongs to the finger, and the player must not pull it back. The
    // time is therefore taken from the bar below, and shows where the song would go on.
    if (!bar->IsPressed())
        bar->SetValue(player->Position());
    time->SetText(Minutes(bar->Value()));
    length->SetText(Minutes(seconds));
    icon->SetSprite(player->IsPlaying() ? playing : paused);
}

void Opener::Started()
{
    object->Find<Button>()->onClick.Add(this, [this] { opened = Template::Make(screen, Scene::Root()); });
    Input::onKey.Add(this, [this](std::string_view key) {
        if (key == "Escape" && opened)
            opened->Destroy();
    });
}

void TurnGame::Started()
{
    ring->onFull.Add(this, [this] { answer->SetText("转到了！"); });
    // Each end of a drag asks for the next turn, whether the ring became full or not; the praise
    // stands until then.
    ring->onEndDragged.Add<&TurnGame::Ask>(this);
    Ask();
}

void TurnGame::Ask()
{
    // Switches between 0 and 1. As way starts at 0, the first question is for 1, clockwise.
    way = 1 - way;
    ring->SetRandom(way);
    ring->SetValue(0);
    answer->SetText(way == 1 ? "顺时针" : "逆时针");
}

void NumberWheel::Started()
{
    const Ref<ScrollRectChildCenter> wheel = object->FindBelow<ScrollRectChildCenter>();
    const Ref<Object> text = object->FindBelow<ScrollView>()->content->Child("Text");
    // Copies the template's one text for each number from 0 to last. The two-digit name is also
    // the key by which SetCenter finds the chosen entry below.
    for (int number = 0; number <= last; ++number) {
        const Ref<Object> entry = text->Copy(text->Parent());
        entry->name = fmt::format("{:02}", number);
        entry->Find<Label>()->SetText(entry->name);
    }
    // The pattern has to go before Init, or it would be an entry without a number.
    text->Destroy();
    wheel->onItemChanged.Add(this, [](Ref<Object> entry, float away) {
        // The chosen entry, at 0, is opaque and of full size. At 0.5 the alpha is 0.5 and the
        // scale 0.9; from 0.7 on the alpha stays at 0.3.
        entry->Find<Label>()->SetColor({ 1, 1, 1, std::max(1 - away, 0.3f) });
        entry->SetScale(1 - away * 0.2f);
    });
    wheel->Init();
    wheel->SetCenter(fmt::format("{:02}", chosen));
}

void CardRow::Started()
{
    Find<PanelScrollRectCenter>()->onMove.Add<&CardRow::Shrink>(this);
    // Shrink measures where the cards are, so they must be laid out before its first call.
    Layout::Now(object);
    Shrink();
}

void CardRow::Shrink()
{
    for (const Ref<Object>& card : Find<PanelScrollRectCenter>()->content->Children()) {
        // The distance counts in card widths: a card 300 wide and 150 off the middle gives 0.5 and
        // a scale of 0.925. From a whole width on it stays at 0.85.
        const float away = std::abs(card->WorldAt().x - object->WorldAt().x) / card->Size().x;
        card->SetScale(1 - std::min(away, 1.f) * 0.15f);
    }
}

void LevelPages::Started()
{
    // The first page is filled up to eight levels before it is copied, so the two copies bring
    // theirs along.
    const Ref<Object> first = &object->ChildAt(0), level = first->Child("Level");
    for (int i = 1; i < 8; ++i)
        level->Copy(first);
    for (int page = 1; page < 3; ++page)
        first->Copy(object)->name = fmt::format("{}", page);
    // Numbers run on across the pages in the order in which labels are found, so a label for
    // anything else would be overwritten and counted too.
    int number = 0;
    for (const Ref<Label>& label : object->FindAllBelow<Label>())
        label->SetText(fmt::format("{}", ++number));
}

void Spotlight::Started()
{
    open->onClick.Add<&Spotlight::Next>(this);
    for (const Ref<Object>& target : targets)
        Touch::On(target)->onClick.Add(this, [this](const TouchEvent&) {
            // Targets can be tapped without the mask as well; such a tap must not start the tour.
            if (mask->object->IsActive())
                Next();
        });
}

void Spotlight::Next()
{
    // With two targets, the first two calls light them in turn; the third hides the mask and sets
    // next to 0, so the button can begin again.
    mask->object->SetActive(next < targets.size());
    if (next < targets.size())
        mask->SetTarget(targets[next++]);
    else
        next = 0;
}

void Replay::Started()
{
    button->onClick.Add(this, [this] {
        for (const Ref<CommonAnimationNew>& animation : object->FindAllBelow<CommonAnimationNew>()) {
            // Stops first, so that an animation still under way starts over.
            animation->Stop();
            animation->PlayAll();
        }
    });
}

void NumberRoll::Enabled()
{
    // The label is looked for among hidden objects too.
    TextUtils::NumRollAnimation(object->FindBelow<Label>(Object::WithHidden), value, 0.6f, format);
}

void RedDot::Started()
{
    // The state is kept by RedManager, not here: it is set at the start, and each tap on the bell
    // reads it and turns it round.
    RedManager::SetRed(RedType::MyPanl_TrackReport, true);
    UiEventListener::Get(bell)->onClick.Add(this, [](Ref<Object>) {
        RedManager::SetRed(RedType::MyPanl_TrackReport, !RedManager::Check(RedType::MyPanl_TrackReport));
    });
}

void Greeter::Started()
{
    UiEventListener::Get(mascot->object)->onClick.Add(this, [this](Ref<Object>) { mascot->PlayAnim(); });
}
