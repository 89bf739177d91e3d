/*
 * Plays the tutorial for finding the picture that is lost after the board turns. The teaching
 * fills two boards with the same grid and uncovers all three pictures on one, which serves as the
 * answer. The steps then share these boards and one border: the second turns the stage, and the
 * third uncovers two pictures there and waits for a tap on the cell of the last.
 */
#include "games/game24/Game24Teaching.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"

COMPONENT(Game24Teaching, BaseTeaching)
COMPONENT(Game24Step1, BaseTeachingStep)
COMPONENT(Game24Step2, BaseTeachingStep)
COMPONENT(Game24Step3, BaseTeachingStep)

static constexpr int seen[] = { 1, 3 }, lost = 8; // cells

void Game24Teaching::Started()
{
    HOTFIX();
    BaseTeaching::Started();
    constexpr int game = 24;
    const GameMapModel size = GameMap(game).GetTargetMapData(1);
    std::vector<int> grid(9, -1);
    // Cells count from 0 here: 1, 3 and 8 hold the pictures 0, 1 and 2, and the other six keep -1.
    grid[seen[0]] = 0;
    grid[seen[1]] = 1;
    grid[lost] = 2;
    for (const Ref<Game24Board>& board : { hint, stage }) {
        board->Show(grid, pictures, size);
        board->Come();
    }
    for (const int cell : { seen[0], seen[1], lost })
        hint->Reveal(cell);
}

void Game24Teaching::Frame(Ref<Object> border, Ref<Object> piece)
{
    constexpr Vec2 rim { 8, 8 };
    border->SetParent(piece);
    border->SetEdges(rim * -1, rim);
    border->SetActive(true);
}

static Game24Teaching& Tutorial(const BaseTeachingStep& step) { return static_cast<Game24Teaching&>(*step.teaching); }

void Game24Step1::Started()
{
    HOTFIX();
    Game24Teaching::Frame(Tutorial(*this).border, Tutorial(*this).hint->cells.front()->Parent());
    SayThen("Game24_1");
}

void Game24Step2::Started()
{
    HOTFIX();
    stage->onClick.Set(this, [this](int) { OnClickEnd(trigger); });
    Game24Teaching::Frame(Tutorial(*this).border, stage->cells.front()->Parent());
    SayThen("Game24_2", [this] {
        Tutorial(*this).border->SetActive(false);
        AudioManager::PlayCommon("GameEnterOrExit");
        Execute(stage->Turn({ 90 }), [this] { Init(true); }); // The next tap goes on.
    });
}

void Game24Step3::Started()
{
    HOTFIX();
    AudioManager::Instance()->PlayBeside("GameClick");
    for (const int cell : seen)
        stage->Reveal(cell);
    stage->onClick.Set<&Game24Step3::OnClick>(this);
    Game24Teaching::Frame(Tutorial(*this).border, Tutorial(*this).hint->cells[lost]);
    SayThen("Game24_3", [this] {
        Game24Teaching::Frame(Tutorial(*this).stageBorder, stage->cells[lost]);
        finger->SetWorldAt(stage->cells[lost]->WorldAt());
        finger->SetActive(_clickable = true);
    });
}

void Game24Step3::OnClick(int cell)
{
    HOTFIX(cell);
    if (!_clickable)
        return OnClickEnd(trigger); // It is eager to try.
    const bool isFound = cell == lost;
    const float seconds = ShowAnswer(isFound ? Answer::Right : Answer::Wrong, stage->cells[cell]);
    // A wrong cell leaves the finger and _clickable as they are, so the child can tap again.
    if (!isFound)
        return;
    constexpr float pause = 0.8f;
    // Closed before the wait, so that a second tap on the right cell can't open the settlement
    // twice.
    _clickable = false;
    finger->SetActive(false);
    stage->Reveal(lost);
    Execute(seconds + pause, [this] { teaching->OpenSettle(); });
}
