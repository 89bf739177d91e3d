#include "games/game38/Game38Board.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/Label.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"
#include <algorithm>
#include <fmt/format.h>

COMPONENT(Game38Board, Component)

void Game38Board::Created()
{
    for (int i = 0; i < int(slots.size()); ++i) {
        const Ref<Object> slot = slots[i];
        UiEventListener::Get(slot)->onClick.Set(this, [this, i](Ref<Object>) { OnCount(i, 0); });
        UiEventListener::Get(slot->Child("Minus"))->onClick.Set(this, [this, i](Ref<Object>) { OnCount(i, -1); });
        UiEventListener::Get(slot->Child("Plus"))->onClick.Set(this, [this, i](Ref<Object>) { OnCount(i, 1); });
    }
}

void Game38Board::Show(Game38Controller& of, int shelfCount)
{
    constexpr float highest = 330, board = 36, air = 34;
    rules = &of;
    selected = Game38Controller::none;
    UIUtils::DestroyChildren(shelves);
    items.clear();
    const int columns = int(rules->goods.size()) / shelfCount;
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
            item->SetAt({ (float(column) - float(columns - 1) / 2) * cell.x, 0 });
            const Ref<Object> picture = item->Child("Picture");
            picture->SetSize({ size, size });
            picture->SetAt({ 0, board + size / 2 });
            picture->Find<Picture>()->SetSprite(SpriteOf(number));
            item->SetActive(true);
            UiEventListener::Get(item)->onClick.Set(this, [this, number](Ref<Object>) {
                if (isInput)
                    Pick(number);
            });
        }
    }
    Refresh();
}

float Game38Board::Appear()
{
    constexpr float seconds = 0.36f, apart = 0.08f;
    for (size_t i = 0; i < items.size(); ++i)
        ScaleTo(items[i]->Child("Picture"), 1, seconds).With(Ease::Pop).From(0.f).After(apart * float(i));
    return seconds + apart * float(items.size());
}

void Game38Board::Refresh()
{
    for (int i = 0; i < int(slots.size()); ++i) {
        const int count = rules->counts.at(i);
        const bool isSelected = count && i == selected;
        for (const auto& [name, isShown] : { std::pair { "Card", count > 0 && !isSelected }, { "Chosen", isSelected },
                 { "Picture", count > 0 }, { "Count", count > 0 }, { "Minus", isSelected }, { "Plus", isSelected } })
            slots[i]->Child(name)->SetActive(isShown);
        if (!count)
            continue;
        slots[i]->Child("Picture")->Find<Picture>()->SetSprite(SpriteOf(rules->basket[i]));
        slots[i]->Child("Count")->Find<Label>()->SetText(fmt::format("×{}", count));
    }
}

std::string Game38Board::VoiceOf(int item) const
{
    const std::string& name = SpriteOf(item).Name();
    return fmt::format("game38_{}_{}", name.substr(name.rfind('/') + 1), rules->wanted.at(item));
}

int Game38Board::KindOf(std::string_view name) const
{
    const auto kind = std::ranges::find_if(allSprite, [&](const Sprite& one) { return one.Name().ends_with(name); });
    return int(kind - allSprite.begin());
}

// ---- Taps ----

void Game38Board::Pick(int item)
{
    HOTFIX(item);
    constexpr float flight = 0.3f;
    AudioManager::Instance()->PlayBeside("GameClick");
    const int place = rules->Put(item);
    if (place == Game38Controller::none)
        return;
    selected = place;
    Refresh();
    const Ref<Object> picture = slots[place]->Child("Picture");
    Tween::FinishAll(*picture);
    const Vec3 home = picture->WorldAt();
    picture->SetWorldAt(items[item]->Child("Picture")->WorldAt());
    MoveWorldTo(picture, home, flight);
    onChanged();
}

void Game38Board::OnCount(int place, int by)
{
    HOTFIX(place, by);
    if (!isInput || !rules->counts.at(place))
        return;
    AudioManager::Instance()->PlayBeside("GameClick");
    rules->Change(place, by);
    selected = place;
    Refresh();
    onChanged();
}
