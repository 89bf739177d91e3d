/*
 * Shows the goods on their shelves and the basket, and turns taps into changes of the rules.
 * SetRules has to come first, then Show builds the shelves and Appear lets the goods pop up. A tap
 * on a good goes to Pick, a tap in the basket to OnCount; both change the rules, remember the
 * selected place, redraw by Refresh and fire onChanged. What lies in the basket is kept by the
 * rules alone, and the board only draws it.
 */
#include "games/game38/Game38Board.h"
#include "content/Table.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"
#include <algorithm>
#include <fmt/format.h>

COMPONENT(Game38Board, Component)

static const Table measures { "Game38ShopConfig", { { "ImgName" }, { "TypeName" } } };

void Game38Board::Created()
{
    for (const Ref<Object>& basket : baskets)
        for (int i = 0; i < basket->ChildCount(); ++i) {
            const Ref<Object> slot = &basket->ChildAt(i);
            // Tapping the slot itself changes the count by 0, which selects the place and brings
            // out its buttons.
            UiEventListener::Get(slot)->onClick.Set(this, [this, i](Ref<Object>) { OnCount(i, 0); });
            UiEventListener::Get(slot->Child("Minus"))->onClick.Set(this, [this, i](Ref<Object>) { OnCount(i, -1); });
            UiEventListener::Get(slot->Child("Plus"))->onClick.Set(this, [this, i](Ref<Object>) { OnCount(i, 1); });
        }
}

// The baskets stand in the order of their size: 2 places give index 0, 4 give 1 and 6 give 2.
Ref<Object> Game38Board::Slot(int place) const { return &baskets.at(rules->Places() / 2 - 1)->ChildAt(place); }

void Game38Board::Show(int shelfCount)
{
    HOTFIX(shelfCount);
    constexpr float highest = 330, board = 36, air = 34;
    selected = Game38Controller::none;
    UIUtils::DestroyChildren(shelves);
    items.clear();
    const int goods = int(rules->goods.size());
    // Kept from 1 to the number of goods, so that each shelf has a column. The inner max keeps the
    // upper bound from falling below 1 when there are no goods, which std::clamp requires.
    shelfCount = std::clamp(shelfCount, 1, std::max(goods, 1));
    // A whole division, so the goods should fill the shelves evenly: 8 on 2 shelves make 4
    // columns, and the third good of the second shelf is number 1 * 4 + 2 = 6.
    const int columns = goods / shelfCount;
    const Vec2 room = shelves->Size(), cell { room.x / float(columns), std::min(highest, room.y / float(shelfCount)) };
    const float size = std::min(cell.x * 0.82f, cell.y - board - air);
    for (int row = 0; row < shelfCount; ++row) {
        const Ref<Object> line = shelf->Copy(shelves);
        line->SetSize({ room.x, cell.y });
        line->SetAt({ 0, (room.y - cell.y) / 2 - float(row) * cell.y });
        line->SetActive(true);
        for (int column = 0; column < columns; ++column) {
            const Ref<Object> item = items.emplace_back(good->Copy(line));
            const int number = row * columns + column;
            item->SetSize(cell);
            // Spread evenly about the middle: 4 columns lie at -1.5, -0.5, 0.5 and 1.5 cell
            // widths.
            item->SetAt({ (float(column) - float(columns - 1) / 2) * cell.x, 0 });
            const Ref<Object> picture = item->Child("Picture");
            picture->SetSize({ size, size });
            picture->SetAt({ 0, board + size / 2 });
            // Nothing is seen of the goods until Appear lets them grow.
            picture->SetScale(0);
            picture->Find<Picture>()->SetSprite(SpriteOf(number));
            item->SetActive(true);
            UiEventListener::Get(item)->onClick.Set(this, [this, number](Ref<Object>) {
                if (isInput && isShelfOpen)
                    Pick(number);
            });
        }
    }
    for (size_t i = 0; i < baskets.size(); ++i)
        baskets[i]->SetActive(int(i) == rules->Places() / 2 - 1);
    Refresh();
}

float Game38Board::Appear()
{
    HOTFIX();
    constexpr float seconds = 0.36f, apart = 0.08f;
    AudioManager::Instance()->PlayBeside("Appear"); // It is over before the list is heard.
    for (size_t i = 0; i < items.size(); ++i)
        ScaleTo(items[i]->Child("Picture"), 1, seconds).With(Ease::Pop).After(apart * float(i));
    // A little more than the last one needs: 6 goods give 0.84 seconds, while the sixth starts at
    // 0.4 and is done at 0.76.
    return seconds + apart * float(items.size());
}

void Game38Board::Refresh()
{
    HOTFIX();
    for (int i = 0; i < rules->Places(); ++i) {
        const Ref<Object> slot = Slot(i);
        const int count = rules->counts.at(i);
        // An emptied place loses its frame and buttons here, even while `selected` still points to
        // it.
        const bool isSelected = count && i == selected;
        for (const auto& [name, isShown] : { std::pair { "Card", count > 0 && !isSelected }, { "Chosen", isSelected },
                 { "Picture", count > 0 }, { "Count", count > 0 }, { "Minus", isSelected }, { "Plus", isSelected } })
            slot->Child(name)->SetActive(isShown);
        if (!count)
            continue;
        slot->Child("Picture")->Find<Picture>()->SetSprite(SpriteOf(rules->basket[i]));
        slot->Child("Count")->Find<Label>()->SetText(fmt::format("×{}", count));
    }
}

// What the usual lists ask for was recorded as a whole.
std::vector<std::string> Game38Board::VoicesOf(int item) const
{
    HOTFIX(item);
    constexpr std::string_view folder = "Game/SingleGame/SingleGame38";
    // What follows the last slash. Without a slash rfind gives npos, and npos + 1 wraps to 0, so
    // the whole name is taken.
    const std::string name = SpriteOf(item).Name().substr(SpriteOf(item).Name().rfind('/') + 1);
    const int count = rules->wanted.at(item);
    const std::string whole = fmt::format("game38_{}_{}", name, count);
    if (AudioManager::Instance()->GetAudioByType(whole, folder, AudioManager::SoundType::Sound))
        return { whole };
    // Otherwise it is put together in the order of speech: the count, the measure word if the
    // table has one for this picture, then the name.
    std::vector<std::string> words { fmt::format("game38_{}", count) };
    const std::optional<Json> table = SingleGameManager::GetGameJsonDataByGameId(shopConfig, "38");
    for (const Json& row : table ? table->Rows() : Json::Array())
        if (row["ImgName"].Text() == name)
            words.push_back("game38_" + row["TypeName"].Text());
    words.push_back("game38_" + name);
    return words;
}

int Game38Board::KindOf(std::string_view name) const
{
    HOTFIX(name);
    const auto kind = std::ranges::find_if(allSprite, [&](const Sprite& one) { return one.Name().ends_with(name); });
    // The first sprite that fits wins. If none does, the result equals KindCount(), which is no
    // valid index.
    return int(kind - allSprite.begin());
}

// ---- Taps ----

void Game38Board::Pick(int item)
{
    HOTFIX(item);
    constexpr float flight = 0.3f;
    AudioManager::Instance()->PlayBeside("GameClick");
    const int place = rules->Put(item);
    // The rules took nothing, so neither the selection nor the basket changes, and onChanged stays
    // silent.
    if (place == Game38Controller::none)
        return;
    selected = place;
    Refresh();
    const Ref<Object> picture = Slot(place)->Child("Picture");
    // A flight from an earlier tap is ended first. Otherwise `home` would be read in mid-air, and
    // the picture would come to rest there.
    Tween::FinishAll(*picture);
    const Vec3 home = picture->WorldAt();
    picture->SetWorldAt(items[item]->Child("Picture")->WorldAt());
    MoveWorldTo(picture, home, flight);
    onChanged();
}

void Game38Board::OnCount(int place, int by)
{
    HOTFIX(place, by);
    // An empty place has nothing to select or change; goods come into the basket only through
    // Pick.
    if (!isInput || !rules->counts.at(place))
        return;
    AudioManager::Instance()->PlayBeside("GameClick");
    rules->Change(place, by);
    selected = place;
    Refresh();
    onChanged();
}
