/*
 * Leads through a lesson with a fixed list of one line. Created sets up the rules and the board,
 * which all steps reach through Shared(). The first step lets the stall appear, the second has the
 * list bought, the third has one piece too many taken away, and the fourth has the basket checked.
 * The second and third steps follow the purchase through the board's onChanged, so each has to
 * replace or clear what was set there before.
 */
#include "games/game38/Game38Teaching.h"
#include "framework/AudioManager.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"
#include <algorithm>

COMPONENT(Game38Teaching, BaseTeaching)
COMPONENT(Game38Step, BaseTeachingStep)
COMPONENT(Game38Step1, Game38Step)
COMPONENT(Game38Step2, Game38Step)
COMPONENT(Game38Step3, Game38Step)
COMPONENT(Game38Step4, Game38Step)

void Game38Teaching::Created()
{
    constexpr int shelfCount = 2, count = 2;
    std::vector<int> goods;
    // The order matters: wanted is an index into it, so 4 would mean "bingjiling".
    for (const std::string_view name : { "pingguo", "niunai", "qiqiu", "huluobo", "bingjiling", "yu" })
        goods.push_back(board->KindOf(name));
    rules.Set(goods, wanted, count);
    board->SetRules(rules);
    board->Show(shelfCount);
}

void Game38Teaching::Point(Ref<Object> at)
{
    HOTFIX(at);
    finger->SetActive(true);
    Tutorial::Point(finger, at);
}

void Game38Step::LetTap(Ref<Object> at)
{
    trigger->SetActive(false); // It lay over the stall.
    Shared().board->isInput = true;
    Shared().Point(at);
}

void Game38Step1::Started()
{
    HOTFIX();
    Shared().board->Appear();
    SayThen("Game38_1");
}

void Game38Step2::Started()
{
    HOTFIX();
    Shared().board->onChanged.Set<&Game38Step2::OnPicked>(this);
    SayThen("Game38_2", [this] { Start(SayList()); });
}

Routine Game38Step2::SayList()
{
    HOTFIX_ROUTINE();
    std::vector<std::string> lines = Shared().board->VoicesOf(Shared().wanted);
    lines.insert(lines.begin(), "game38_first");
    // Each sound is waited for, so that the voices don't overlap. One that can't be played is
    // passed over without a pause.
    for (const std::string& line : lines) {
        const Ref<Sound> said = AudioManager::Instance()->PlayTempSound(line, "Game/SingleGame/SingleGame38");
        if (said)
            WAIT(Seconds(said->Length()));
    }
    LetTap(Shared().board->items.at(Shared().wanted)->Child("Picture"));
}

// The list belongs to the sentence here, so a repetition has to start SayList as well.
void Game38Step2::SayAgain()
{
    Execute(Say("Game38_2"), [this] { Start(SayList()); });
}

void Game38Step2::OnPicked()
{
    HOTFIX();
    Game38Controller& rules = Shared().rules;
    // Taking away the whole count also frees the place, so wrong goods can't fill up the basket.
    for (int place = 0; place < rules.Places(); ++place)
        if (rules.counts[place] && rules.basket[place] != Shared().wanted)
            rules.Change(place, -rules.counts[place]); // It goes back, and the child tries again.
    Shared().board->Refresh();
    // After the loop only the wanted good can be left, so looking at the first line is enough.
    const std::vector<Game38Controller::Line> bought = rules.Check();
    if (bought.empty() || !bought.front().isRight)
        return;
    constexpr float pause = 0.8f;
    // Without this, a tap during the pause could still change the basket that the next step builds
    // on.
    Shared().board->isInput = false;
    Shared().finger->SetActive(false);
    Execute(pause, [this] { Next(); });
}

void Game38Step3::Started()
{
    HOTFIX();
    // Cleared before the pick, so that this can't run OnPicked of the step before.
    Shared().board->onChanged.Clear();
    Shared().board->Pick(Shared().wanted);
    SayThen("Game38_3", [this] {
        LetTap(Shared().board->Minus());
        Shared().board->isShelfOpen = false;
        Shared().board->onChanged.Set(this, [this] {
            Game38Controller& rules = Shared().rules;
            const int wanted = rules.wanted[Shared().wanted];
            // With 2 wanted, up to 3 may lie there: a count of 4 gives -1, while 3 or 2 give 0 and
            // change nothing.
            rules.Change(0, std::min(0, wanted + 1 - rules.counts[0])); // Even more is not taken.
            Shared().board->Refresh();
            if (rules.counts[0] == wanted)
                Next();
        });
    });
}

void Game38Step4::Started()
{
    HOTFIX();
    Shared().board->isInput = false;
    Shared().finger->SetActive(false);
    SayThen("Game38_4", [this] {
        LetTap(Shared().checkButton);
        // LetTap has just switched input on; the stall must stay still while only the button is to
        // be tapped.
        Shared().board->isInput = false;
        UiEventListener::Get(Shared().checkButton)->onClick.Set(this, [this](Ref<Object>) {
            // Cleared first, so that a second tap can't start another check.
            UiEventListener::Get(Shared().checkButton)->onClick.Clear();
            Start(Check());
        });
    });
}

Routine Game38Step4::Check()
{
    HOTFIX_ROUTINE();
    Shared().finger->SetActive(false);
    WAIT(Shared().shopList->Check(Shared().board, Shared().rules.Check()));
    teaching->OpenSettle();
}
