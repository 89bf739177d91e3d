/*
 * Runs the painting game: a row of cards to leaf through, a list of all pictures, and a canvas on
 * which one of them is painted. InitGameDataAndPnl builds the model that nearly everything else
 * reads. The model's picture is copied into the canvas by Open and goes back by Save, so between
 * the two the canvas has the newer state. While a picture opens or closes, isMoving turns away
 * taps and keys. IsPlaying becomes true only when the opening is over, and Save does nothing
 * without it.
 */
#include "games/game33/Game33Node.h"
#include "framework/AudioManager.h"
#include "framework/Doors.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/GameCommonPnl.h"
#include "games/framework/GameExplode.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/game33/Game33SharePnl.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "utils/LogUtils.h"
#include "widgets/SafeAreaMoveDown.h"
#include <fmt/format.h>

COMPONENT(Game33Node, SingleGameBase)

static void CheckRound(const Game33Round& round, const TableCheck& check)
{
    check.Row("Game33LanguageConfig", round.gameNameId); // Else the child reads a number above its picture.
}
static const Table rounds33 { "Game33_*PassConfig", ColumnsOf<Game33Round>(), CheckEach<Game33Round, CheckRound> };
static const Table names { "Game33LanguageConfig", { { "Index" }, { "ChineseSimplified" } } };
// A picture that can't be drawn could be opened, and never left.
static void CheckPictures(const TableCheck& check)
{
    Want(check.rows.Count() > 0, "there are no pictures");
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        const Game33ItemModel picture = Game33ItemModel::Of(check.rows[i]);
        constexpr int most = 100;
        // Both sides have to be from 1 to 100. Hidden cells may hold any text, since their colour
        // isn't drawn.
        bool isSound = std::min(picture.row, picture.rank) > 0 && std::max(picture.row, picture.rank) <= most;
        // isSound is part of the condition, so a picture with bad sizes isn't walked through at
        // all and the first bad colour ends the loop.
        for (int cell = 0; isSound && cell < picture.Count(); ++cell)
            isSound = !picture.IsShown(cell) || IsColour(picture.itemType[size_t(cell)]);
        if (!isSound)
            check.complain(i, "it has no cells or too many, or a colour without six digits");
    }
}
static const Table cells { "Game33MapDataConfig",
    { { "mapDateId", Table::Number }, { "row", Table::Number }, { "rank", Table::Number }, { "isShow" },
        { "itemType" } },
    CheckPictures };

constexpr const char* folder = "Game/SingleGame/SingleGame33";
constexpr const char* titleVoice = "game33_title";

// The button of the training page. It leads back there.
static const Filler opened(Doors::drawing, [] {
    SingleGameManager& games = SingleGameManager::Instance();
    games.isTeaching = false;
    games.enterModalType = EnterModalType::PracticeEnter;
    games.RequestStartGame(protocol::GAME_MODE_TEST, 33, 2, -1, -1);
});

void Game33Node::InitGameDataAndPnl()
{
    HOTFIX();
    constexpr float margin = 65;
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, margin);
    const std::optional<Json> table = GetJsonData("Game33MapDataConfig"), passes = GetJsonData("Game33_1PassConfig");
    // A table that can't be had counts as an empty one.
    pictures = std::make_unique<Game33Model>(table ? *table : Json(Json::Array()));
    rounds = RowsOf<Game33Round>(passes ? *passes : Json(Json::Array()));
    const bool isChosen = SingleGameManager::Instance().gameMode == protocol::GAME_MODE_FREE;
    if (isChosen && gameLevel > pictures->Count())
        LogUtils::LogError(fmt::format("Game33配表错误 ，RoundId不正确，服务器下发{},配表关数不够", gameLevel), false);
    // Levels count from 1: level 3 opens at index 2, and a level past the end at the last picture.
    // The upper bound is Count() - 1, so there must be at least one picture, as CheckPictures
    // demands. In other modes the row begins where the child left off.
    index = isChosen ? std::clamp(gameLevel - 1, 0, pictures->Count() - 1) : pictures->LastIndex();
    ShowCards();
    BindButtons();
    // A paused app may be ended by the system without another call, so what was painted is saved
    // at once.
    Scene::onPause.Add(this, [this](bool isAway) {
        if (isAway)
            Save();
    });
}

void Game33Node::BindButtons()
{
    HOTFIX();
    UIUtils::OnClick(back, [this] { Back(); });
    UIUtils::OnClick(painting->Child("Scenery/Back"), [this] { Back(); });
    UIUtils::OnClick(panl->object->Child("Top/Back"), [this] { Back(); });
    UIUtils::OnClick(btn, [this] { Select(); });
    UIUtils::OnClick(LeftButton, [this] { Browse(-1); });
    UIUtils::OnClick(RightButton, [this] { Browse(1); });
    UIUtils::OnClick(listbtn, [this] {
        if (!isMoving)
            panl->Open();
    });
    Touch::On(cards)->onClick.Add<&Game33Node::Choose>(this);
    // Letting go further left than the press pulls the row to the left and brings the next
    // picture.
    Touch::On(cards)->onDragEnd.Add(
        this, [this](const TouchEvent& event) { Browse(event.at.x < event.pressedAt.x ? 1 : -1); });

    UIUtils::OnClick(ClearBtn, [this] { AskToClear(); });
    UIUtils::OnClick(RevokeBtn, [this] { canvas->RevocationEvent(); });
    UIUtils::OnClick(largenBtn, [this] { canvas->ChangeMapParentSize(true); });
    UIUtils::OnClick(diminishBtn, [this] { canvas->ChangeMapParentSize(false); });
    UIUtils::OnClick(ShareBtn, [this] {
        // Only while IsPlaying is set does the canvas hold the picture that index names, fully
        // opened.
        if (canvas->IsPlaying && !sharePnl->IsOpen())
            sharePnl->OpenSharePnl(canvas->map->painting.Picture(), pictures->AtFirst(index), NameOf(index));
    });
    canvas->onStep.Add<&Game33Node::ShowRevoke>(this);
    canvas->onAreaDone.Add<&Game33Node::OnAreaDone>(this);
    canvas->onDone.Add<&Game33Node::OnDone>(this);
}

void Game33Node::LoadRoundScene()
{
    HOTFIX();
    gameRoot->gameCommonPnl->Top()->SetActive(false);
    Say(titleVoice);
}

void Game33Node::RoundOver()
{
    HOTFIX();
    canvas->IsPlaying = false;
}

void Game33Node::GameExit()
{
    HOTFIX();
    Save();
}

void Game33Node::Say(std::string_view voice)
{
    HOTFIX(voice);
    AudioManager::Instance()->PlayTempSound(voice, folder);
}

// Who looks at an open picture is shown what it could paint next, without a word.
void Game33Node::SaySentence()
{
    HOTFIX();
    if (IsOpen())
        canvas->Beckon();
    else
        SingleGameBase::SaySentence();
}

std::string Game33Node::NameOf(int picture) const
{
    HOTFIX(picture);
    // The cast makes a negative number huge, so it gives an empty name as well, like a picture
    // without a round.
    return size_t(picture) < rounds.size() ? GetLanguage(rounds[picture].gameNameId) : "";
}

// ---- The pictures in a row ----

constexpr float fromCardToCard = 780;

// Place 2 is the middle, so five cards lie at -2 to 2. Select finds the middle as size / 2, which
// has to agree with this if the number of cards changes.
static int Slot(size_t place) { return int(place) - 2; } // 0: the middle

void Game33Node::ShowCard(int place)
{
    // The row is a ring. The count is added because % keeps the sign: with 10 pictures and index
    // 0, place 0 shows (0 - 2 + 10) % 10 = 8. With fewer than five pictures, some appear more than
    // once.
    const int count = pictures->Count(), picture = (index + Slot(size_t(place)) + count) % count;
    drawItems[place]->Show(pictures->AsLeft(picture), pictures->AtFirst(picture));
}

void Game33Node::ShowCards()
{
    HOTFIX();
    // Fills and places all cards anew, which is needed when index has jumped, as after a picture
    // was opened from the list.
    for (size_t i = 0; i < drawItems.size(); ++i) {
        ShowCard(int(i));
        drawItems[i]->object->Parent()->SetAt({ fromCardToCard * float(Slot(i)), 0 });
    }
    title->SetText(NameOf(index));
}

void Game33Node::Browse(int way)
{
    HOTFIX(way);
    if (isMoving)
        return;
    // Ends a slide that is still running before the cards change places.
    slide.Finish();
    const int count = pictures->Count();
    index = (index + way + count) % count;
    // The card that falls off one end is used again at the other, and it is the only one that
    // needs a new picture.
    std::ranges::rotate(drawItems, way > 0 ? drawItems.begin() + 1 : drawItems.end() - 1);
    ShowCard(way > 0 ? int(drawItems.size()) - 1 : 0);
    title->SetText(NameOf(index));
    // The voices count from 1, so index 0 says "picture_1".
    Say("picture_" + std::to_string(index + 1));
    // behind runs from way to 0. For way 1, the card that goes from slot 1 to the middle starts at
    // 780 * (0 + 1), where it lay before the rotation, and ends at 0. So nothing is seen to leap.
    slide = Animate(this, float(way), 0.f, 0.35f, [this](float behind) {
        for (size_t i = 0; i < drawItems.size(); ++i)
            drawItems[i]->object->Parent()->SetAt({ fromCardToCard * (float(Slot(i)) + behind), 0 });
    });
}

void Game33Node::Choose(const TouchEvent& event)
{
    const float aside = event.at.x;
    // x counts from the middle of the row, and a card reaches 390 to each side: -100 opens the
    // middle one, 500 moves on by one.
    if (std::abs(aside) < fromCardToCard / 2)
        Select();
    else
        Browse(aside > 0 ? 1 : -1);
}

void Game33Node::Select()
{
    HOTFIX();
    slide.Finish();
    // The card's parent is what Browse and ShowCards move, so it serves as the place to grow from
    // and return to.
    Open(index, drawItems[drawItems.size() / 2]->object->Parent());
}

// ---- One of them is painted ----

constexpr Vec2 parked { 0, -780 }; // where the palette waits
constexpr float opens = 0.3f;

// How large the canvas is between 亮亮 and the palette
static float ScaleIn(const Object& place, const Object& canvas)
{
    // Shrinks to fit but doesn't enlarge: a sheet 800 high in a place of 600 gives 0.75, one of
    // 400 gives 1.
    return std::min(1.f, place.Area().Height() / canvas.Child("Sheet")->Size().y);
}

// How large the canvas is when it covers that
static float ScaleOver(const Object& canvas, const Object& origin)
{
    // An origin 300 wide at world scale 1 and a canvas 600 wide give 0.5.
    return origin.Area().Width() * origin.WorldScale().x / canvas.Area().Width();
}

void Game33Node::Open(int picture, Ref<Object> from)
{
    HOTFIX(picture, from);
    // A second tap during the opening would otherwise change index and origin under the running
    // animation.
    if (isMoving || IsOpen())
        return;
    isMoving = true;
    index = picture;
    origin = from;
    pictures->SetLastIndex(index);
    Say("picture_" + std::to_string(index + 1));
    canvas->map->Show(pictures->AsLeft(index), pictures->AtFirst(index));
    canvas->ResetView();
    // Reads the steps of the painting, so it has to follow the Show above.
    ShowRevoke();
    painting->SetActive(true);
    bottom->SetActive(true);
    constexpr int first = 4; // the fifth paint
    palette->ChooseColorList(first);

    const Ref<Object> paper = canvas->object;
    // Starts right on top of the card or list item; the move to {} below then takes it to its
    // place in the parent.
    paper->SetWorldAt(from->WorldAt());
    const Ref<Object> place = paper->Parent(), sheet = paper->Child("Sheet");
    const float scale = ScaleIn(*place, *paper);
    constexpr float hidden = 0.45f; // so much of 亮亮, behind the canvas
    // Sets the painter on the upper edge of the scaled sheet. With the place at y 0, a sheet 800
    // high and a scale of 0.75, that edge is at 300. A painter 200 high gets its centre at 300 +
    // 200 * 0.05 = 310 and its feet at 210, so 90, or 45 percent, are hidden.
    painter->object->SetAt({ 0,
        painter->object->Parent()->ToOwn(place->WorldAt()).y + sheet->Size().y / 2 * scale
            + painter->object->Size().y * (0.5f - hidden) });
    MoveTo(paper, {}, opens);
    ScaleTo(paper, scale, opens).From(ScaleOver(*paper, *from));
    FadeTo(scenery, 1, opens).From(0.f);
    // Until this runs, a pause or an exit saves nothing, and the model still has the picture as it
    // was.
    MoveTo(bottom, {}, opens).From(parked).Then(this, [this] {
        canvas->IsPlaying = true;
        isMoving = false;
    });
}

void Game33Node::Close()
{
    HOTFIX();
    if (isMoving || !IsOpen())
        return;
    // Has to come before IsPlaying is cleared, or nothing would be saved. Refresh and ShowCards
    // below then read the new state from the model.
    Save();
    canvas->IsPlaying = false;
    canvas->ResetView();
    isMoving = true;
    if (panl->IsOpen())
        panl->Refresh(index);
    ShowCards();
    const Ref<Object> paper = canvas->object;
    // Goes back to the object that Open was given, be it a card or an item of the list.
    MoveWorldTo(paper, origin->WorldAt(), opens);
    ScaleTo(paper, ScaleOver(*paper, *origin), opens);
    FadeTo(scenery, 0, opens);
    // painting and bottom stay active until they are out of sight, and only then can another
    // picture be opened.
    MoveTo(bottom, parked, opens).Then(this, [this] {
        painting->SetActive(false);
        bottom->SetActive(false);
        isMoving = false;
    });
}

void Game33Node::Save()
{
    HOTFIX();
    // Keeps a picture that is still opening, or already closed, from being written again.
    if (canvas->IsPlaying)
        pictures->Save(index, canvas->map->painting.Picture());
}

bool Game33Node::OnBackKey()
{
    HOTFIX();
    Back();
    return true;
}

void Game33Node::Back()
{
    HOTFIX();
    // Nothing happens while a picture moves, once the game is being left, or under the share
    // panel.
    if (isMoving || isClose || sharePnl->IsOpen())
        return;
    for (const char* voice : { titleVoice, "game33_more" })
        AudioManager::Instance()->StopTargetTempSound(voice);
    // One layer goes at a time: first the open picture, then the list, then the game itself.
    if (IsOpen())
        return Close();
    if (panl->IsOpen()) {
        ShowCards();
        return panl->Close();
    }
    // Set before the exit, so that a second press doesn't ask for it again.
    isClose = true;
    SingleGameManager::Instance().GameExit(true, false);
}

// ---- What is seen and heard of it ----

void Game33Node::ShowRevoke()
{
    constexpr Color ready { 0.647f, 0.502f, 0.996f }, nothing { 0.749f, 0.749f, 0.749f };
    // Follows each onStep of the canvas, and Open, so the colour fits the steps that can be taken
    // back.
    RevokeBtnImage->SetColor(canvas->map->painting.Steps() > 0 ? ready : nothing);
}

void Game33Node::AskToClear()
{
    HOTFIX();
    // The answer may come after this node is gone, so the callback holds a Ref and tests it before
    // use.
    TipManager::OpenTip(TipType::ChooseTip, "是否重新刷新", 0, [node = Ref(this)] {
        if (node)
            node->canvas->ClearAllItem();
    });
}

// PlayBeside sounds next to a voice that may be speaking, and the painter shows that it is glad.
void Game33Node::OnAreaDone()
{
    HOTFIX();
    PlayBeside("Ding2");
    painter->Feel(Mood::Glad);
}

void Game33Node::OnDone()
{
    // IsPlaying stays true, so the finished picture remains open. It is saved by Close, GameExit
    // or a pause, not here.
    HOTFIX();
    painter->Feel(Mood::Glad, 3);
    Say("game33_done");
}
