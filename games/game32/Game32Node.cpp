#include "games/game32/Game32Node.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"
#include "widgets/SafeAreaMoveDown.h"
#include <fmt/format.h>

COMPONENT(Game32Node, SingleGameBase)

namespace {
struct Game32Word {
    FIELDS(Word)
    std::string Word;
};
}
static std::vector<std::string> WordsOf(const Json& library)
{
    std::vector<std::string> words;
    for (const Game32Word& row : RowsOf<Game32Word>(library))
        words.push_back(row.Word);
    return words;
}

static void CheckRound(const Game32Round& round, const TableCheck& check)
{
    const Json& size = check.Row("Game32MapSizeConfig", round.mapId);
    const int rows = size.TryGetInt("RowCount", 0), columns = size.TryGetInt("ColumnCount", 0);
    WantBetween("empty", round.empty, 0, rows * columns);
    Want(std::ranges::min(round.Counts()) >= 0, "there are no fewer than no words");
    Want(Game32Controller().Draw(round, WordsOf(check.Beside("Game32WordLibrary")), rows, columns) > 0,
        "no word has room, or is of this length");
}
static const Table rounds { "Game32_*PassConfig", ColumnsOf<Game32Round>(), CheckEach<Game32Round, CheckRound> };
static const Table library { "Game32WordLibrary", ColumnsOf<Game32Word>() };
static const Table sizes { "Game32MapSizeConfig",
    { { "ID", Table::Number }, { "RowCount", Table::Number }, { "ColumnCount", Table::Number },
        { "Padding", Table::Number }, { "CellWidth", Table::Number }, { "CellHeight", Table::Number },
        { "SpacingWidth", Table::Number }, { "SpacingHeight", Table::Number }, { "Margin", Table::Number },
        { "MapWidthRatio", Table::Number }, { "MapHeightRatio", Table::Number } } };

void Game32Node::InitGameDataAndPnl()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI({ noticeBoard, board->object }, 20);
    board->SetRules(rules);
    board->onBegun.Add(this, [this] { liangliang->Say(""); }); // The board may reach down to its bubble.
    board->onTraced.Add<&Game32Node::OnTraced>(this);
}

void Game32Node::LoadRoundScene()
{
    HOTFIX();
    size = Games::GameCommon::Map().Get(Round().mapId);
    gameModel->gameConfig.roundConfig->curRoundTargetCount =
        rules.Draw(Round(), WordsOf(GetJsonData("Game32WordLibrary").value()), size.RowCount, size.ColumnCount);
    wordCount += gameModel->gameConfig.roundConfig->curRoundTargetCount;
    board->object->SetSize(size.PreferredSize);
}

void Game32Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter) {
        noticeBoard->SetScale(1);
        return callback();
    }
    constexpr float seconds = 0.2f;
    board->isInput = false;
    ScaleTo(noticeBoardWord, 0, seconds).With(Ease::In);
    ScaleTo(noticeBoard, 0, seconds).With(Ease::In).After(seconds);
    After(std::max(board->Appear(false), 2 * seconds), std::move(callback));
}

void Game32Node::RoundStart()
{
    HOTFIX();
    Start(NextBoard());
}

bool Game32Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    if (!isRightAction && gameRoot->IsEnableFailure())
        throw std::logic_error("本游戏没有错误行为。");
    return SingleGameBase::IsRoundOver(isRightAction);
}

std::string Game32Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(wordCount));
}

Routine Game32Node::NextBoard()
{
    Interactable = board->isInput = false;
    if (!rules.NextBoard())
        co_return;
    noticeBoardWord->SetActive(false);
    board->Show(size.CellWidth, size.SpacingWidth, { size.CellHeight, size.SpacingHeight });
    WAIT(Seconds(board->Appear(true)));
    ShowWord();
}

void Game32Node::ShowWord()
{
    HOTFIX();
    noticeBoardWord->SetActive(true);
    board->Write(rules.Word(), noticeBoardWord);
    ScaleTo(noticeBoardWord, 1, 0.3f).With(Ease::Pop).From(0.f);
    m_txt_Process->SetText(fmt::format("{}/{}", rules.asked, rules.words.size()));
    Interactable = board->isInput = true;
}

Ref<Object> Game32Node::NextPiece()
{
    HOTFIX();
    return board->items.at(rules.PathOf(rules.asked).front());
}

// The line has vanished, and nothing else tells the child what was wrong with it.
void Game32Node::Help(Game32Controller::Traced traced)
{
    HOTFIX(traced);
    constexpr int patience = 3;
    if (traced == Game32Controller::Traced::Backwards)
        Explain("Game32First", "30021032040");
    if (++failures >= patience)
        ShowNext();
}

void Game32Node::OnTraced()
{
    HOTFIX();
    const std::string word = rules.Word();
    const Game32Controller::Traced traced = rules.End();
    board->Refresh();
    if (traced == Game32Controller::Traced::Wrong || traced == Game32Controller::Traced::Backwards)
        return Help(traced);
    failures = 0;
    constexpr float withoutClip = 2, pause = 0.4f;
    Interactable = board->isInput = false;
    const Ref<Sound> said = AudioManager::Instance()->PlayTempSound("game32_" + word, "Game/SingleGame/SingleGame32");
    const float lasts = said ? said->Length() : withoutClip;
    After(said ? lasts : 0, [this] { PlayBeside("Shining"); }); // after the word: It is what the child learns.
    board->Sparkle(rules.found, lasts);
    ShowSign(Answer::Right, noticeBoardWord);
    liangliang->Feel(Mood::Glad);
    m_txt_Process->SetText(fmt::format("{}/{}", rules.asked, rules.words.size()));
    LetFinish(lasts);
    RightAction(1, -1);
    InRound(lasts + pause, [this, traced] {
        if (traced == Game32Controller::Traced::BoardDone)
            Start(NextBoard());
        else
            ShowWord();
    });
}
