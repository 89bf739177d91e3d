/*
 * Leads through the game with one poem in four steps, all on one controller and scroll that
 * AwakeImpl prepares. Step 1 has the poem played, step 2 only speaks, step 3 asks for the start
 * button, and step 4 turns the whole poem into a group with two gaps. Taps are wired by LetTap
 * after the spoken text, and what they start leads to Continue.
 */
#include "games/game34/Game34Teaching.h"
#include "content/Table.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "games/framework/SingleGameManager.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game34Teaching, Teaching)
COMPONENT(Game34Step, TeachingStep)
COMPONENT(Game34Step1, Game34Step)
COMPONENT(Game34Step2, Game34Step)
COMPONENT(Game34Step3, Game34Step)
COMPONENT(Game34Step4, Game34Step)

void Game34Teaching::AwakeImpl()
{
    HOTFIX();
    AudioManager::Instance()->StopMusic(); // The poem is heard alone, as in the game.
    constexpr int poem = 8;                // 登鹳雀楼
    game = Game34Controller(
        RowsOf<Game34Poem>(SingleGameManager::GetGameJsonDataByGameId("Game34PoetryLibrary", "34").value()));
    // Open fills the sentences that ShowPoem lays out.
    game.Open(poem);
    scroll->ShowPoem(game);
}

void Game34Step::LetTap(Ref<Object> at, std::function<void()> deed, int hand)
{
    const Ref<Object> shown = hands.at(hand);
    continueTrigger->SetActive(false); // It lies above all that is tapped.
    Tutorial::Point(shown, at);
    shown->SetActive(true);
    // Once guards the deed, so a second tap on the same object does not repeat it.
    UiEventListener::Get(at)->onClick.Set(this, [shown, deed = Tutorial::Once(std::move(deed))](Ref<Object>) {
        shown->SetActive(false);
        deed();
    });
}

void Game34Step1::OnEnableImpl()
{
    HOTFIX();
    SayThen(1, [this] { LetTap(Tutorial().playAudioButton, [this] { StartRoutine(Read()); }); });
}

Routine Game34Step1::Read()
{
    HOTFIX_ROUTINE();
    WAIT(Tutorial().scroll->ReadPoem());
    Continue();
}

void Game34Step2::OnEnableImpl()
{
    HOTFIX();
    SayThen(2);
}

void Game34Step3::OnEnableImpl()
{
    HOTFIX();
    SayThen(3, [this] { LetTap(Tutorial().startGameButton, [this] { Continue(); }); });
}

void Game34Step4::OnEnableImpl()
{
    HOTFIX();
    Game34Teaching& tutorial = Tutorial();
    for (const Ref<Object>& gone : { tutorial.playAudioButton, tutorial.startGameButton, tutorial.reader })
        gone->SetActive(false);
    Game34Controller& game = tutorial.game;
    // The whole poem becomes one group and the gaps are chosen by hand, so the two leaves below
    // fit each time.
    game.Write(0, int(game.sentences.size()));
    for (Game34Controller::Character& one : game.characters)
        one.isBlank = one.isEmpty = one.value == "上" || one.value == "一";
    // Only now, because ShowGroup reads the two flags just set.
    tutorial.scroll->ShowGroup(game);
    SayThen(4, [this] {
        int hand = 0;
        for (const char* character : { "一", "上" }) {
            const Ref<Game34Leaf> leaf = Tutorial().leafTemplate->Copy(Tutorial().leaves)->Find<Game34Leaf>();
            leaf->object->SetActive(true);
            // hand is 0 for the first leaf and 1 for the second, and also picks the pointing hand;
            // it is raised only in the call of LetTap below.
            leaf->Hang({ hand ? 210.f : -210.f, hand ? -330.f : -420.f }, character, 0);
            LetTap(
                leaf->body, [this, leaf] { OnLeafDown(leaf); }, hand++);
        }
    });
}

void Game34Step4::OnLeafDown(Ref<Game34Leaf> leaf)
{
    HOTFIX(leaf);
    constexpr float flight = 0.5f, seen = 1;
    Game34Controller& game = Tutorial().game;
    // Asked before Fill. Each leaf bears one of the two missing characters and its deed runs once,
    // so a gap is found.
    const int gap = game.Find(leaf->value->text);
    const Ref<Game34Character> home = Tutorial().scroll->characters.at(gap);
    game.Fill(gap);
    ShowAnswer(Answer::Right, leaf->body);
    MoveWorldTo(leaf, home->object->WorldAt(), flight).With(Ease::InOut);
    ScaleTo(leaf, 0.6f, flight).Then(this, [this, leaf, home] {
        leaf->object->Destroy();
        home->Appear();
        if (Tutorial().game.EmptyLeft() == 0)
            Execute(seen, [this] { Continue(); });
    });
}
