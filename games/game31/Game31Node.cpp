#include "games/game31/Game31Node.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game31Node, SingleGameBase)

static const Table rounds { "Game31_*PassConfig", ColumnsOf<Game31Round>() };

void Game31Node::InitGameDataAndPnl()
{
    HOTFIX();
    controller = Game31Controller(GetJsonData("Game31SizeConfig").value(), GetJsonData("Game31CardGroupConfig").value(),
        GetJsonData("Game31CardConfig").value());
}

void Game31Node::LoadRoundScene()
{
    HOTFIX();
    constexpr float sentence = 150; // lies below the bar
    const float top = cardsContainer->Parent()->ToOwn({ 0, SafeAreaYMax(), 0 }).y - sentence;
    const float bottom = cardsContainer->Parent()->ToOwn(stump->WorldAt()).y;
    cardsContainer->SetAreaSize({ cardsContainer->Area().Width(), top - bottom });
    cardsContainer->SetLocalAt({ 0, (top + bottom) / 2, 0 });

    controller.Deal(Round().sizeId, cardsContainer->Area());
    gameModel->gameConfig.roundConfig->curRoundTargetCount = int(controller.cards.size()) / 2;
    CardCount += int(controller.cards.size());
    UIUtils::DestroyChildren(cardsContainer);
    cards.clear();
    for (int i = 0; i < std::ssize(controller.cards); ++i) {
        const Ref<Game31Card> card = cardTemplate->Copy(cardsContainer)->Find<Game31Card>();
        card->Setup(controller.cards[i], controller.group);
        UiEventListener::Get(card->object)->onClick.Add(this, [this, i](Ref<Object>) {
            if (Interactable)
                Start(OnCardClick(i));
        });
        cards.push_back(card);
    }
}

void Game31Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter)
        Start(Appear(std::move(callback)));
    else
        callback();
}

// At first they are dealt from the middle of the table, later they appear where they lie.
Routine Game31Node::Appear(std::function<void()> callback)
{
    HOTFIX_ROUTINE(callback);
    WAIT(WaitWhileRoundTipsExisting());
    const bool isDealt = gameModel->currentRoundIndex == 0;
    constexpr float appearing = 0.3f, dealing = 0.1f;
    for (size_t i = 0; i < cards.size(); ++i) {
        const Game31CardModel& place = controller.cards[i];
        const Ref<Object> card = cards[i]->object;
        card->SetAt(isDealt ? Vec2 {} : place.at);
        card->SetAngle(isDealt ? 0 : place.angle);
        card->SetActive(true);
        ScaleTo(card, place.scale * controller.side / card->Size().x, appearing).From(0.f).With(Ease::Pop);
    }
    PlayBeside("Appear");
    WAIT(Seconds(appearing));
    for (size_t i = 0; isDealt && i < cards.size(); ++i) {
        MoveTo(cards[i], controller.cards[i].at, dealing);
        TurnTo(cards[i], controller.cards[i].angle, dealing);
        PlayBeside("GameEnterOrExit");
        WAIT(Seconds(dealing));
    }
    callback();
}

// ---- A try ----

float Game31Node::Say(const std::string& card, const char* which)
{
    constexpr float withoutClip = 0.5f;
    const Ref<Sound> said =
        AudioManager::Instance()->PlayTempSound("game31_" + card + which, "Game/SingleGame/SingleGame31");
    return said ? said->Length() : withoutClip;
}

Routine Game31Node::OnCardClick(int index)
{
    HOTFIX_ROUTINE(index);
    PlayBeside("GameEnterOrExit");
    const int previous = controller.Previous;
    const Game31Controller::Turn turn = controller.OnCardClick(index);
    if (turn == Game31Controller::Turn::Nothing)
        co_return;
    Interactable = false;
    const Ref<Game31Card> card = cards[index];
    constexpr float heard = 0.8f, seen = 1; // so much of its voice; so many seconds, if it is turned back then
    const float seconds = heard * Say(card->CardName, turn == Game31Controller::Turn::Pair ? "_2" : "_1");
    WAIT(card->FlipToFore());
    WAIT(Seconds(turn == Game31Controller::Turn::Miss ? std::max(seconds, seen) : seconds));
    if (turn == Game31Controller::Turn::First) {
        Interactable = true;
        co_return;
    }
    const Ref<Game31Card> other = cards[previous];
    if (turn == Game31Controller::Turn::Miss) {
        card->Start(card->FlipToBack());
        WAIT(other->FlipToBack());
        Interactable = true;
        co_return;
    }
    constexpr float joy = 0.5f, vanishing = 0.25f;
    liangliang->Feel(Mood::Glad);
    for (const Ref<Game31Card>& one : { card, other })
        ShowSign(Answer::Right, one->object);
    WAIT(Seconds(joy));
    ScaleTo(card, 0, vanishing).With(Ease::In);
    WAIT(ScaleTo(other, 0, vanishing).With(Ease::In));
    card->object->SetActive(false);
    other->object->SetActive(false);
    Interactable = true;
    RightAction(1, -1);
}
