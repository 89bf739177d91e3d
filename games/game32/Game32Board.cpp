#include "games/game32/Game32Board.h"
#include "framework/AudioManager.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "utils/Linq.h"
#include "widgets/CommonAnimationNew.h"
#include <algorithm>
#include <numbers>

COMPONENT(Game32Board, Component)

void Game32Board::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&Game32Board::OnDown>(this);
    touch->onDrag.Add<&Game32Board::OnDrag>(this);
    touch->onRelease.Add<&Game32Board::OnUp>(this);
}

void Game32Board::Show(float cell, float spacing, Vec2 upright)
{
    HOTFIX(cell, spacing, upright);
    for (const Ref<Object>& old : std::exchange(items, {}))
        old->Destroy();
    if (upright.x <= 0)
        upright = { cell, spacing };
    pitch = { cell + spacing, upright.x + upright.y };
    const float least = std::min(pitch.x, pitch.y); // The links are drawn for that.
    finger = none;
    pointer->SetActive(false);
    colors.clear();
    for (int i = 0; i < int(rules->cells.size()); ++i) {
        const Ref<Object> item = items.emplace_back(itemTemplate->Copy(object));
        item->SetAt(Vec2 { float(i % rules->columns) - float(rules->columns - 1) / 2,
                        float(rules->rows - 1) / 2 - float(i / rules->columns) }
            * pitch);
        item->SetScale(std::min(cell, upright.x) / item->Size().x);
        for (int way = 0; way < 4; ++way) { // up, left, down, right
            Object& link = item->Child("Links")->ChildAt(way);
            link.SetSize(link.Size() * Vec2 { (way % 2 ? pitch.x : pitch.y) / least, 1 });
        }
        const Ref<Picture> letter = item->Child("Letter")->Find<Picture>();
        letter->SetSprite(letters.at(rules->cells[i].letter - 'a'));
        letter->SetColor(colors.emplace_back(Linq::Random(definedColors)));
        item->SetActive(true);
    }
}

float Game32Board::Appear(bool isShown)
{
    HOTFIX(isShown);
    constexpr float seconds = 0.3f, comes = 0.025f, allLeave = 0.15f;
    const float apart = isShown ? comes : allLeave / float(items.size());
    std::vector<Ref<Object>> order = items;
    std::ranges::shuffle(order, Random());
    float wait = 0;
    for (const Ref<Object>& item : order) {
        const float size = item->Scale().x;
        const Tween come = ScaleTo(item, isShown ? size : 0, seconds).With(isShown ? Ease::Pop : Ease::In);
        if (isShown)
            come.From(0.f);
        come.After(wait += apart);
    }
    return wait + seconds;
}

void Game32Board::Refresh()
{
    HOTFIX();
    for (size_t i = 0; i < items.size(); ++i) {
        const bool isFound = rules->cells.at(i).isFound;
        const bool isFirst = !rules->found.empty() && rules->found[0] == int(i); // Where a wrong line began is seen.
        const bool isInLine = isFirst || std::ranges::count(rules->line, int(i)) > 0;
        const Ref<Object> frame = items[i]->Child("Frame");
        frame->SetActive(isFound || isInLine);
        frame->Find<Picture>()->SetSprite(frames.at(isFound));
        items[i]->Child("Letter")->Find<Picture>()->SetColor(isFound ? inFound : isInLine ? inLine : colors[i]);
        if (!isFound)
            for (const Ref<Object>& link : items[i]->Child("Links")->Children())
                link->SetActive(false);
    }
    for (size_t i = 1; i < rules->line.size(); ++i)
        Join(rules->line[i - 1], rules->line[i], links.at(0));
    for (size_t i = 1; i < rules->found.size(); ++i)
        if (rules->cells[rules->found[i]].isFound)
            Join(rules->found[i - 1], rules->found[i], links.at(1));
}

void Game32Board::Join(int from, int to, const Sprite& link)
{
    const int step = to - from; // up, left, down, right
    const int way = step == -rules->columns ? 0 : step == -1 ? 1 : step == rules->columns ? 2 : 3;
    for (const auto& [cell, side] : { std::pair { from, way }, { to, (way + 2) % 4 } }) {
        Object& half = items[cell]->Child("Links")->ChildAt(side);
        half.SetActive(true);
        half.Find<Picture>()->SetSprite(link);
    }
}

void Game32Board::Sparkle(const std::vector<int>& cells, float seconds)
{
    HOTFIX(cells, seconds);
    constexpr float spread = 0.8f; // The last one still comes down within the word.
    for (size_t i = 0; i < cells.size(); ++i) {
        const Ref<Object> item = items[cells[i]];
        JumpForJoy(item->Child("Letter"), spread * seconds * float(i) / float(cells.size()));
        if (i % 2 == 0)
            SendStar(*item);
    }
}

void Game32Board::SendStar(const Object& item)
{
    constexpr float away = 150;
    const Vec2 half = item.Size() * (item.Scale().x / 2);
    const Vec2 from = item.At() + Vec2 { Random::Between(-half.x, half.x), Random::Between(-half.y, half.y) };
    const float way = Random::Between(0.f, 2 * std::numbers::pi_v<float>);
    const Ref<Object> made = star->Copy(object);
    made->Find<CommonAnimationNew>()->pointAnimationList[0].pointList = { from,
        from + Vec2 { std::cos(way), std::sin(way) } * away };
    made->SetScale(item.Scale());
    made->SetActive(true);
}

// So a child that can't read it finds the same shapes. Their drawings are all equally high, with the letter in the
// middle. What is measured here is a part of that height.
void Game32Board::Write(std::string word, Ref<Object> row) const
{
    HOTFIX(word, row);
    std::erase_if(word, [](char letter) { return !Game32Controller::HasPicture(letter); });
    constexpr std::string_view tall = "bdfhijklt", deep = "gjpqy";
    constexpr float gap = 0.06f, reach = 0.13f, half = 0.28f, highest = 140;
    const auto widthOf = [this](char letter) {
        const Vec2 size = letters.at(letter - 'a').Size();
        return size.x / size.y + gap;
    };
    float width = 0;
    for (const char letter : word)
        width += widthOf(letter);
    const float above = word.find_first_of(tall) == word.npos ? 0 : 2 * reach;
    const float below = word.find_first_of(deep) == word.npos ? 0 : 2 * reach;
    while (row->ChildCount() < int(word.size()))
        row->ChildAt(0).Copy(row);
    const float height = std::min({ highest, row->Size().y / (above + below + 2 * half), row->Size().x / width });
    float left = -width / 2;
    for (int i = 0; i < row->ChildCount(); ++i) {
        Object& place = row->ChildAt(i);
        place.SetActive(i < int(word.size()));
        if (i >= int(word.size()))
            continue;
        const char letter = word[i];
        const float up = reach * float(int(tall.find(letter) != tall.npos) - int(deep.find(letter) != deep.npos));
        const float wide = widthOf(letter);
        place.SetSize({ (wide - gap) * height, height });
        place.SetAt(Vec2 { left + wide / 2, up + (below - above) / 2 } * height);
        place.Find<Picture>()->SetSprite(letters[letter - 'a']);
        left += wide;
    }
}

// ---- The finger ----

Vec2 Game32Board::Placed(const TouchEvent& touch) const // as the letters are
{
    return object->ToOwn(touch.at).Flat() - object->Area().Centre();
}

int Game32Board::Near(Vec2 at, float reach) const
{
    for (size_t i = 0; i < items.size(); ++i)
        if (((items[i]->At() - at) / pitch).Length() <= reach)
            return int(i);
    return none;
}

void Game32Board::OnDown(const TouchEvent& touch)
{
    HOTFIX(touch);
    constexpr float reach = 0.6f;
    const int cell = Near(Placed(touch), reach);
    if (!isInput || finger != none || cell == none)
        return;
    finger = touch.finger;
    last = Placed(touch);
    pointer->SetIndex(-1); // over the letters
    pointer->SetScale(items[cell]->Scale());
    pointer->SetAt(last);
    pointer->SetActive(true);
    rules->Begin(cell);
    AudioManager::Instance()->PlayBeside("GameClick");
    Refresh();
    onBegun();
}

// However quick it is, it skips nothing on its way; where it cuts a corner, it meets only what it really passes.
void Game32Board::OnDrag(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (touch.finger != finger)
        return;
    constexpr float reach = 0.42f, step = 0.2f;
    const Vec2 from = std::exchange(last, Placed(touch)), way = last - from;
    const int steps = 1 + int((way / pitch).Length() / step);
    pointer->SetAt(last);
    const size_t before = rules->line.size();
    for (int i = 1; i <= steps; ++i)
        if (const int cell = Near(from + way * (float(i) / float(steps)), reach); cell != none)
            rules->Enter(cell);
    if (rules->line.size() == before)
        return;
    AudioManager::Instance()->PlayBeside("GameClick");
    Refresh();
}

void Game32Board::OnUp(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (touch.finger != finger)
        return;
    finger = none;
    pointer->SetActive(false);
    onTraced();
}
