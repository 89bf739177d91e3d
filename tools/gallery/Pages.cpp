#include "tools/gallery/Pages.h"
#include "stage/Input.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include <fmt/format.h>

COMPONENT(TapCounter, Component)
COMPONENT(Greeting, Component)
COMPONENT(EaseRace, Component)
COMPONENT(Breath, Component)
COMPONENT(Jukebox, Component)
COMPONENT(Opener, Component)

void TapCounter::Started()
{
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
    for (size_t i = 0; i < runners.size(); ++i) {
        Tween::StopAll(*runners[i]);
        const float y = runners[i]->At().y;
        MoveTo(runners[i], { way / 2, y }, seconds).From(Vec2 { -way / 2, y }).After(0.4f).With(eases.at(i));
    }
    Tween::StopAll(*flyer);
    std::vector<Vec2> points;
    for (const Ref<Object>& place : flight)
        points.push_back(place->At());
    flyer->SetAt(points.front());
    MoveAlong(flyer, points, 4).With(Ease::InOut);
}

void Breath::Enabled() { ScaleTo(this, Vec3 { 1, 1.025f, 1 }, 1.3f).With(Ease::Breath).Swing(); }
void Breath::Disabled() { Tween::StopAll(*object); }

void Jukebox::Started()
{
    play->onClick.Add<&Jukebox::OnPlay>(this);
    back->onClick.Add(this, [this] { Choose(song - 1); });
    next->onClick.Add(this, [this] { Choose(song + 1); });
    title->SetText(names.at(0));
}

void Jukebox::Choose(int other)
{
    const int count = int(songs.size());
    song = (other + count) % count;
    title->SetText(names.at(song));
    player->Play(songs[song]);
}

void Jukebox::OnPlay()
{
    if (player->IsPlaying())
        player->Pause();
    else if (player->Position() > 0)
        player->Resume();
    else
        Choose(song);
}

static std::string Minutes(float seconds) { return fmt::format("{}:{:02}", int(seconds) / 60, int(seconds) % 60); }

void Jukebox::Update()
{
    const float seconds = songs[song].Seconds();
    bar->SetFilled(player->Position() / seconds);
    time->SetText(Minutes(player->Position()));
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
