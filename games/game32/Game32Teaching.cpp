#include "games/game32/Game32Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include <fmt/format.h>

COMPONENT(Game32Teaching, BaseTeaching)
COMPONENT(Game32Step, BaseTeachingStep)
COMPONENT(Game32Step1, Game32Step)
COMPONENT(Game32Step2, Game32Step)
COMPONENT(Game32Step3, Game32Step)
COMPONENT(Game32Step4, Game32Step3)

static const std::vector<int> fish { 1, 4, 7, 6 }, cat { 2, 5, 8 }; // their cells

void Game32Teaching::Created()
{
    constexpr float cell = 262, spacing = 30;
    rules.Set({ "gfc", "mia", "hst" }, { "fish", "cat" });
    board->SetRules(rules);
    board->Show(cell, spacing);
    ShowWord();
}

void Game32Teaching::ShowWord()
{
    HOTFIX();
    board->Write(rules.Word(), noticeBoardWord);
    m_txt_Process->SetText(fmt::format("{}/{}", rules.asked, rules.words.size()));
}

void Game32Step1::Started()
{
    HOTFIX();
    constexpr float settled = 0.3f; // Below a notch
    After(settled, [this] {
        Shared().finger->SetActive(true);
        Shared().finger->SetWorldAt(Shared().notice->ToWorld({ 0, -100 }));
    });
    SayThen("Game32_1");
}

void Game32Step2::Started()
{
    HOTFIX();
    Init(true);
    Say("Game32_2");
    Shared().finger->SetActive(true);
    Shared().board->isInput = true;
    Shared().board->onBegun.Set(this, [this] { Next(); });
    Start(Demonstrate());
}

Routine Game32Step2::Demonstrate()
{
    constexpr float pause = 1, way = 0.5f;
    Game32Board& board = *Shared().board;
    for (;;) {
        Shared().finger->SetWorldAt(board.items.at(fish.front())->WorldAt());
        Shared().rules.Begin(fish.front());
        board.Refresh();
        for (size_t i = 1; i < fish.size(); ++i) {
            WAIT(MoveWorldTo(Shared().finger, board.items.at(fish[i])->WorldAt(), way));
            Shared().rules.Enter(fish[i]);
            board.Refresh();
        }
        WAIT(Seconds(pause));
    }
}

void Game32Step3::Started()
{
    HOTFIX();
    Listen();
    Tween::StopAll(*Shared().finger);
    Shared().finger->SetActive(false);
    Say("Game32_4");
    if (Shared().board->IsTracing()) // It began during the demonstration.
        return;
    Shared().rules.line.clear();
    Shared().board->Refresh();
    Invite();
}

void Game32Step3::Listen()
{
    Shared().board->onBegun.Set(this, [this] { Shared().finger->SetActive(false); });
    Shared().board->onTraced.Set<&Game32Step3::OnTraced>(this);
}

void Game32Step3::Invite()
{
    Shared().board->isInput = true;
    if (showing.IsRunning())
        return;
    showing = StartRoutine(ShowWay(Shared().finger, [this] {
        std::vector<Vec3> way;
        for (const int cell : Shared().rules.asked == 0 ? fish : cat)
            if (Shared().board->isInput)
                way.push_back(Shared().board->items.at(cell)->WorldAt());
        return way;
    }));
}

void Game32Step3::OnTraced()
{
    HOTFIX();
    constexpr float pause = 0.5f;
    const std::string word = Shared().rules.Word();
    const Game32Controller::Traced traced = Shared().rules.End();
    Game32Board& board = *Shared().board;
    board.Refresh();
    if (traced == Game32Controller::Traced::Wrong || traced == Game32Controller::Traced::Backwards)
        return Invite();
    board.isInput = false;
    Shared().m_txt_Process->SetText(fmt::format("{}/{}", Shared().rules.asked, Shared().rules.words.size()));
    for (const Ref<Sound>& sound : soundSources)
        if (sound)
            sound->Stop();
    const Ref<Sound> said = AudioManager::Instance()->PlayTempSound("game32_" + word, "Game/SingleGame/SingleGame32");
    AudioManager::Instance()->PlayBeside("Shining");
    const float lasts = said ? said->Length() : 1;
    board.Sparkle(Shared().rules.found, lasts);
    Execute(lasts + pause, [this, traced] {
        if (traced == Game32Controller::Traced::Found)
            return Next();
        teaching->OpenSettle();
    });
}

void Game32Step4::Started()
{
    HOTFIX();
    Listen();
    Shared().ShowWord();
    SayThen("Game32_3", [this] { Invite(); });
}
