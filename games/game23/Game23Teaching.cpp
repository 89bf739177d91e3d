/*
 * Leads the child through one figure in which a single star has left its dot: spoken words, a
 * shown drag, the child's own drag, and taking that drag back. The steps share one rules object
 * and two boards, so each begins with what the one before left there. The slip must be made before
 * the boards load, and the child's right move must stay on record, since the last step undoes it.
 */
#include "games/game23/Game23Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "games/framework/DownloadedTables.h"
#include "stage/Tween.h"
#include "utils/Json.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game23Teaching, BaseTeaching)
COMPONENT(Game23Step, BaseTeachingStep)
COMPONENT(Game23Step1, Game23Step)
COMPONENT(Game23Step2, Game23Step)
COMPONENT(Game23Step3, Game23Step)
COMPONENT(Game23Step4, Game23Step)

void Game23Teaching::Created()
{
    const std::optional<Json> maps = DownloadedTables::Own("Game23MapDataConfig", "23");
    rules = Game23Controller(*MiscUtils::MathJsonByIndex(maps.value(), std::to_string(mapId), "PassName"));
    // The star slips before Load, so that the checker draws the changed figure while consult draws
    // the untouched model.
    rules.Move(star, slippedTo);
    consult->SetRules(rules);
    checker->SetRules(rules);
    consult->Load(rules.model, { 144, 130 }, 0);
    checker->Load(rules.Now(), { 240, 208 }, 112);
}

void Game23Step1::Started()
{
    HOTFIX();
    SayThen("Game23_1");
}

void Game23Step2::Started()
{
    HOTFIX();
    Init(true);
    StartRoutine(Demonstrate(Say("Game23_2")));
}

Routine Game23Step2::Demonstrate(float said)
{
    // The step outlasts the voice, but rests at least 1 s after the drag: 5 s of speech leave 5 −
    // 0.6 − 1.5 = 2.9 s, while 2 s would leave −0.1 and so become 1.
    constexpr float before = 0.6f, way = 1.5f, after = 1;
    Game23Board& board = *Shared().checker;
    const Ref<Object> star = board.points.at(Shared().star);
    const Vec2 home = board.At(Shared().rules.model.stars.at(Shared().star));
    finger->SetActive(true);
    finger->SetWorldAt(star->WorldAt());
    WAIT(Seconds(before));
    AudioManager::Instance()->PlayBeside("GameClick");
    MoveWorldTo(finger, board.object->ToWorld(home), way).With(Ease::InOut);
    // Only the drawn star moves here; the rules still have it on its slipped dot, and Refresh in
    // the next step puts it back there.
    WAIT(MoveTo(star, home, way).With(Ease::InOut));
    AudioManager::Instance()->PlayBeside("GameAddGrid");
    WAIT(Seconds(std::max(after, said - before - way)));
    Next();
}

void Game23Step3::Started()
{
    HOTFIX();
    Game23Board& board = *Shared().checker;
    // Stopped before Refresh, or a tween still running could drag the star away again.
    Tween::StopAll(*board.points.at(Shared().star));
    board.Refresh();
    board.isInput = true;
    trigger->SetActive(false); // It lies over the board.
    board.onMoved.Set<&Game23Step3::OnMoved>(this);
    Say("Game23_4");
    finger->SetActive(false);
    StartRoutine(ShowWay(finger, [this, &board] {
        const Vec2 home = board.At(Shared().rules.model.stars.at(Shared().star));
        return board.isInput ? std::vector { board.points.at(Shared().star)->WorldAt(), board.object->ToWorld(home) }
                             : std::vector<Vec3>();
    }));
}

void Game23Step3::OnMoved()
{
    HOTFIX();
    constexpr float pause = 1;
    Game23Board& board = *Shared().checker;
    if (!Shared().rules.IsSame()) {
        Shared().rules.Undo(); // It goes back, and the child tries again.
        return board.Refresh();
    }
    board.isInput = false;
    board.Celebrate();
    Execute(pause, [this] { Next(); });
}

void Game23Step4::Started()
{
    HOTFIX();
    UiEventListener::Get(returnButton)->onClick.Set(this, [this](Ref<Object>) { OnRetreat(); });
    SayThen("Game23_3", [this] { finger->SetActive(true); });
}

void Game23Step4::OnRetreat()
{
    HOTFIX();
    // A second tap must not undo once more.
    if (std::exchange(isDone, true))
        return;
    constexpr float back = 0.7f;
    for (const Ref<Sound>& sound : soundSources)
        if (sound)
            sound->Stop();
    finger->SetActive(false);
    AudioManager::Instance()->PlayBeside("GameAddGrid");
    // Takes back the child's right move, so the star is on its slipped dot again.
    Shared().rules.Undo();
    Shared().checker->Refresh();
    Execute(
        back, [this] { Execute(ShowAnswer(Answer::Right, returnButton) + back, [this] { teaching->OpenSettle(); }); });
}
