/*
 * Builds the map to play and the small target map, and plays what happens on them. MapInit makes
 * the tiles of both and notes the way from start to treasure as indexes, which hold for either
 * map. MapEnterAnim then brings the board in from outside, taps go out through onClick, and
 * ClickRotate turns tiles. Run sends the figure along the noted way and reports its arrival, and
 * Leave clears the board. The next MapInit sets back what Leave has shrunk.
 */
#include "games/game15/Game15MapManager.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game15MapManager, Component)

// ---- The tiles ----

void Game15MapManager::MapInit(const Game15Model& whole, const Game15Model& mixed, const GameMapModel& size)
{
    HOTFIX(whole, mixed, size);
    constexpr float onPad = 0.8f, highest = 1090; // between the sentence and 亮亮
    // The smaller of two limits: a map 1000 high keeps 1, or 0.8 on a pad, while one of 1400 is
    // shrunk to about 0.78 on either.
    object->SetScale(std::min(EternalAppObject::isPadScreen ? onPad : 1, highest / size.mapSize.y));
    constexpr size_t straight = 2, turn = 4;
    // Counts the themes that have both kinds of pictures: 6 straight ones and 8 turns give min(3,
    // 2), so two themes.
    _themeId = Random::Below(int(std::min(StraightImgs.size() / straight, TurnImgs.size() / turn)));
    for (const Ref<Grid>& layout : { ItemLayout, TargetLayout }) {
        GameMap::SetGridLayoutGroupData(size, layout);
        layout->padding = {}; // The tiles stand in the middle.
        layout->object->Parent()->SetSize(size.mapSize);
    }
    constexpr float outside = 5000;
    board->object->SetAt({ outside, 0 });
    // Leave shrinks the board to nothing, so it needs its size again before it can come back.
    board->object->SetScale(1);
    TargetMapAnim->object->SetScale(0);
    InitItemView(mixed, ItemLayout, _allItems);
    InitItemView(whole, TargetLayout, _TargetAllItems);
    for (const Ref<Game15ItemView>& item : _TargetAllItems)
        item->StartPointAnim();
    // The tiles have just been made anew, so a tile does not gather listeners from earlier rounds.
    for (int i = 0; i < std::ssize(_allItems); ++i)
        UiEventListener::Get(_allItems[i]->object)->onClick.Add(this, [this, i](Ref<Object>) { onClick(i); });

    road.clear();
    const auto& tiles = whole.items;
    treasure = int(std::ranges::find(tiles, true, &Game15ItemModel::IsEnd) - tiles.begin());
    // Follows the numbers from the start tile upwards until the next is not found. If the start
    // has 1 and there are also 2 and 3, the way has three tiles. They are indexes into the whole
    // map, so the mixed one must list its tiles in the same order.
    for (auto tile = std::ranges::find(tiles, true, &Game15ItemModel::IsStart); tile != tiles.end();
         tile = std::ranges::find(tiles, tile->NumberIndex + 1, &Game15ItemModel::NumberIndex))
        road.push_back(int(tile - tiles.begin()));
}

void Game15MapManager::InitItemView(const Game15Model& tiles, Ref<Grid> layout, std::vector<Ref<Game15ItemView>>& views)
{
    // The list is emptied before the old tiles go, so it does not hold destroyed ones while the
    // new are made.
    for (const Ref<Game15ItemView>& old : std::exchange(views, {}))
        old->object->Destroy();
    for (const Game15ItemModel& tile : tiles.items) {
        const Ref<Object> made = ItemTemplate->Copy(layout->object);
        made->SetActive(true);
        const std::vector<Sprite>& pictures = tile.ItemType == Straight ? StraightImgs : TurnImgs;
        const int perTheme = tile.ItemType == Straight ? 2 : 4;
        views.push_back(made->Find<Game15ItemView>());
        // Pictures lie theme by theme. A turn with picture 2 in theme 1 is found at 4 * 1 + 2 = 6;
        // an index beyond the list throws.
        views.back()->Init(tile, pictures.at(perTheme * _themeId + tile.ImageIndex));
    }
    Layout::Now(layout->object);
}

// Throws if the map had no start tile, as the way is empty then.
Ref<Game15ItemView> Game15MapManager::CurrentStartItem() const { return _allItems.at(road.at(0)); }

bool Game15MapManager::IsInRotate(const std::vector<int>& tiles) const
{
    HOTFIX(tiles);
    return std::ranges::any_of(tiles, [this](int tile) { return _allItems.at(tile)->IsInRotate(); });
}

// The first index is the tapped tile; those after it are shown as taken along. An empty list does
// nothing.
void Game15MapManager::ClickRotate(const std::vector<int>& tiles)
{
    HOTFIX(tiles);
    for (const int tile : tiles)
        _allItems.at(tile)->ClickRotate(tile != tiles.front());
}

// ---- What comes and goes ----

void Game15MapManager::ShowTargetMap(bool isShown)
{
    HOTFIX(isShown);
    TargetMapAnim->PlayScale(isShown ? 0 : 1);
    TargetMapAnim->PlayPoint(isShown ? 1 : 0);
}

void Game15MapManager::MapEnterAnim()
{
    HOTFIX();
    for (const Ref<Game15ItemView>& item : _allItems)
        item->StartPointAnim();
    board->PlayPoint(0);
    AudioManager::Instance()->PlayBeside("GameEnterOrExit");
}

float Game15MapManager::RunTime() const
{
    HOTFIX();
    constexpr float least = 0.7f, perTile = 0.07f;
    // Up to 10 tiles take 0.7 seconds, 20 take 1.4.
    return std::max(least, perTile * float(road.size()));
}

void Game15MapManager::Run(std::function<void()> arrived)
{
    HOTFIX(arrived);
    CommonAnimationPoint& way = _animChestCloseMove->pointAnimationList[0];
    way.pointList.clear();
    for (const int tile : road)
        way.pointList.push_back(_allItems.at(tile)->object->LocalAt());
    const Vec3 goal = _allItems.at(treasure)->object->LocalAt();
    // The last point moves halfway back to the tile before. With tiles at 0, 100 and 200 the
    // figure runs to 100 and then to 150. If the way does not end at the treasure, it runs to the
    // last tile.
    if (road.size() > 1 && road.back() == treasure)
        way.pointList.back() = (goal + way.pointList[road.size() - 2]) * 0.5f; // It stops before it.
    way.playTime = RunTime();
    // The figure standing at the start goes, because the running one takes its place there, as
    // large as a tile.
    CurrentStartItem()->HideAllImg();
    _animChestCloseMove->object->SetSize(_allItems.front()->object->Size());
    _animChestCloseMove->object->SetActive(true);
    _animChestCloseMove->object->SetLocalAt(way.pointList.at(0));
    if (road.size() > 1) // Otherwise no number tells the way.
        _animChestCloseMove->PlayPoint(0);
    PlayBeside(object, "GameEnterOrExit");
    // Waits just as long as the run takes. It also comes when there was a single tile and nothing
    // ran, so the round goes on in either case.
    After(way.playTime, [this, goal, arrived = std::move(arrived)] {
        burst->SetLocalAt(goal);
        burst->SetActive(true);
        for (const Ref<Object>& part : burst->Children()) { // each anew
            part->SetActive(false);
            part->SetActive(true);
        }
        _allItems.at(treasure)->OpenTreasure();
        AudioManager::Instance()->PlayBeside("GiftOpen");
        arrived();
    });
}

Routine Game15MapManager::Leave(std::function<void()> over)
{
    HOTFIX_ROUTINE(over);
    constexpr float gone = 0.15f, away = 0.2f; // The last tiles still go while the board does.
    _animChestCloseMove->object->SetActive(false);
    burst->SetActive(false);
    // A copy is shuffled, since the noted way and the listeners count on the order of _allItems.
    std::vector<Ref<Game15ItemView>> left = _allItems;
    std::ranges::shuffle(left, Random());
    for (const Ref<Game15ItemView>& item : left) {
        item->ItemEndAnim();
        WAIT(Seconds(0));
    }
    // A tile shrinks for 0.25 seconds, so the last has 0.1 left when the board begins to shrink.
    WAIT(Seconds(gone));
    WAIT(ScaleTo(board, 0, away));
    // Called when the board is gone, so whoever builds the next map does not disturb this one.
    over();
}
