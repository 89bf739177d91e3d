/*
 * Lays out the cards of a board and moves them together. RefreshMapData has to come first: it
 * fills nowItems, which the other methods walk through, and leaves the cards at scale 0 until
 * PlayEnterAnimation lets them grow. A tap on a card goes through its Click to onTapped, where the
 * game or the tutorial listens.
 */
#include "games/game13/Game13MapManager.h"
#include "framework/AudioManager.h"
#include "games/framework/GameMap.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game13MapManager, Component)

static const Table sizes { "Game13MapSizeConfig", GameMap::Columns(), GameMap::Check };

void Game13MapManager::RefreshMapData(int mapConfigId, int targetCount)
{
    HOTFIX(mapConfigId, targetCount);
    // One index picks the frame, the ground and the plates of the cards, so frames and each card's
    // normal need an entry for every colour in list; at() throws otherwise.
    const int colorIndex = Random::Below(int(list.size()));
    frame->SetSprite(frames.at(colorIndex));
    targetBgs->SetColor(list[colorIndex]);

    constexpr float width = 1080, inner = 0.85f; // Tablets have room for the same board.
    const GameMap map(MapSizeTable(13), width);
    const GameMapModel& gmm = map.GetTargetMapData(mapConfigId);
    GameMap::SetGridLayoutGroupData(gmm, gridGroup);
    gridGroup->cell = gridGroup->cell * inner;

    for (const Ref<Game13Item>& item : nowItems)
        item->object->Destroy();
    nowItems.clear();
    for (const Game13Controller::Card card : Game13Controller::Deal(gmm.mapRow * gmm.mapColumn, targetCount)) {
        const Ref<Game13Item> item = game13ItemTemplate->object->Copy(gridGroup->object)->Find<Game13Item>();
        item->object->SetActive(true);
        item->object->SetScale(0);
        item->Init(card, colorIndex);
        UiEventListener::Get(item->object)->onClick.Set(this, [item](Ref<Object>) { item->Click(); });
        nowItems.push_back(item);
    }
}

// ---- The cards ----

void Game13MapManager::PlayEnterAnimation()
{
    HOTFIX();
    for (const Ref<Game13Item>& item : nowItems)
        ScaleTo(item, 1, Random::Between(0.1f, 0.5f)).With(Ease::Pop);
}

Routine Game13MapManager::PlayExitAnimation()
{
    HOTFIX_ROUTINE();
    constexpr float wave = 0.4f, turning = 0.35f, longest = 0.4f;
    // The number of the last card's diagonal, which scales the wave. With 16 cards in 4 columns it
    // is 3 + 15 / 4 = 6; card 5, in row 1 and column 1, turns after 0.4 * 2 / 6 = 0.13 seconds.
    const int columns = gridGroup->columns, last = columns - 1 + (int(nowItems.size()) - 1) / columns;
    for (int i = 0; i < std::ssize(nowItems); ++i) // diagonal by diagonal, from the upper left
        After(wave * float(i / columns + i % columns) / float(last),
            [item = nowItems[i]] { item->Flip(Game13Face::Normal); });
    // The last card starts at the end of the wave and gets 0.35 seconds more before the shrinking
    // begins.
    WAIT(Seconds(wave + turning));
    for (const Ref<Game13Item>& item : nowItems)
        ScaleTo(item, 0, Random::Between(0.1f, longest));
    // As long as the slowest card may take, so whoever waits for this routine goes on when all are
    // gone.
    WAIT(Seconds(longest));
}

void Game13MapManager::FlipTargets(bool isFront)
{
    HOTFIX(isFront);
    AudioManager::Instance()->PlayBeside("Flip");
    for (const Ref<Game13Item>& item : nowItems)
        if (item->isTarget)
            item->Flip(isFront ? Game13Face::Answer : Game13Face::Normal);
}

void Game13MapManager::ShowRightGrid()
{
    HOTFIX();
    for (const Ref<Game13Item>& item : nowItems)
        if (item->isTarget && item->face != Game13Face::Right)
            item->Show(Game13Face::Answer);
}
