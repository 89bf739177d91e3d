/*
 * Keeps a board of characters in step with the rules that know which word lies in which cells.
 * Load builds floor, slips and items; the finger then reports cells, which go to the rules, and
 * Follow marks the line they give back. When the finger is lifted with a result, OnUp closes it
 * and starts Accept or Reject. words, idioms and the rules' words share one index, and the places
 * in a word match its cells. A found word keeps its entry with vanished items, so no index moves.
 */
#include "games/game35/Game35Board.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "games/framework/Map.h"
#include "games/framework/SingleGameManager.h"
#include "stage/Group.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "utils/Linq.h"

COMPONENT(Game35Item, Component)
COMPONENT(Game35Board, Component)

using Cell = Game35Controller::Cell;
using Games::GameCommon::Map;

static const Table sizes { "Game35MapSizeConfig", Map::Columns() };

// ---- What lies there ----

void Game35Board::Created()
{
    finger->onDown.Add<&Game35Board::OnDown>(this);
    finger->onEnter.Add<&Game35Board::OnEnter>(this);
    finger->onUp.Add<&Game35Board::OnUp>(this);
}

static Ref<Object> CopyOf(Ref<Object> made, Ref<Object> container)
{
    const Ref<Object> copy = made->Copy(container);
    copy->SetActive(true);
    return copy;
}

void Game35Board::Load(
    const std::vector<Game35Idiom>& wanted, int mapId, const std::vector<Game35Controller::Word>& given)
{
    HOTFIX(wanted, mapId, given);
    for (const Ref<Object>& container : { finishes, Ref<Object>(floors->object), items })
        UIUtils::DestroyChildren(container);
    idioms = wanted;
    const Map::MapModel size = Map(*SingleGameManager::GetGameJsonDataByGameId("Game35MapSizeConfig", "35")).Get(mapId);
    columns = size.ColumnCount;
    floor.clear();
    for (int i = 0; i < size.RowCount * size.ColumnCount; ++i)
        floor.push_back(CopyOf(floorTemplate, floors->object));
    Map::SetSize(floors, size);
    // Items take their places from the floor further down, so the layout comes first.
    Map::SetLayout(floors, size);

    // Given words are laid as they are; there must be one for each idiom, because the loop below
    // asks rules for the same index.
    if (given.empty())
        rules.NewBoard(size.RowCount, size.ColumnCount, int(idioms.size()));
    else
        rules.Lay(size.RowCount, size.ColumnCount, given);
    if (idioms.size() > 4) { // A third row of slips needs its room.
        tray->SetAt({ 0, -114 });
        finishes->SetAt({ 0, -329 });
    }
    // Four rows fit in where three do, and beside them a third and a fourth column.
    const int columnsOfSlips = idioms.size() > 12 ? 4 : idioms.size() > 8 ? 3 : 2;
    // Eight slips in 2 columns, twelve in 3 and sixteen in 4 all make four rows.
    finishes->Find<Grid>()->columns = columnsOfSlips;
    finishes->SetScale(columnsOfSlips > 2 ? 1.95f / float(columnsOfSlips) : idioms.size() > 6 ? 0.74f : 1);
    words.clear();
    for (size_t i = 0; i < idioms.size(); ++i) {
        CopyOf(finishTemplate, finishes);
        for (size_t k = 0; Ref<Game35Item> & item : words.emplace_back()) {
            const Ref<Object> place = FloorAt(rules.Words()[i].cells[k]);
            item = itemTemplate->object->Copy(items)->Find<Game35Item>();
            item->object->SetLocalAt(place->LocalAt());
            item->object->SetSize(place->Area().Size());
            // For k = 2 the text begins after the bytes of two characters, so all characters must
            // be equally long in bytes.
            item->value->SetText(idioms[i].idiom.substr(bytesOfCharacter * k++, bytesOfCharacter));
        }
    }
    Refresh();
}

Routine Game35Board::Show()
{
    HOTFIX_ROUTINE();
    constexpr float apart = 0.05f, time = 0.3f;
    std::vector<Tween> all;
    for (const Ref<Object>& item : Linq::Enumerable::Shuffle(items->Children())) {
        item->SetActive(true);
        // Each starts 0.05 s after the one before: of 20 items the last starts at 0.95 s and is
        // there at 1.25 s.
        all.push_back(ScaleTo(item, 1, time).From(0).With(Ease::Pop).After(apart * float(all.size())));
    }
    WAIT(Together(all));
}

float Game35Board::Shine()
{
    HOTFIX();
    constexpr float large = 1.05f, grows = 0.2f, lasts = 1;
    const std::vector<Ref<Object>> slips = finishes->Children();
    for (size_t i = 0; i < slips.size(); ++i) {
        // A slip needs 0.6 s, so the starts are spread over the other 0.4 s. With four slips the
        // last starts at 0.3 s and ends at 0.9 s, within the second that is returned.
        const float later = (lasts - 3 * grows) * float(i) / float(slips.size());
        Sequence(ScaleTo(slips[i], large, grows), ScaleTo(slips[i], 1, 2 * grows)).After(later);
        const Ref<Object> light = slips[i]->Child("Light");
        light->SetActive(true);
        FadeTo(light, 1, grows).From(0.f).After(later);
    }
    return lasts;
}

int Game35Board::Left() const { return int(std::ranges::count_if(rules.Words(), &Game35Controller::Word::isThere)); }

std::vector<Ref<Object>> Game35Board::Next() const
{
    HOTFIX();
    const auto next = std::ranges::find_if(rules.Words(), &Game35Controller::Word::isThere);
    if (next == rules.Words().end())
        return {};
    std::vector<Ref<Object>> way;
    for (const Ref<Game35Item>& item : words[next - rules.Words().begin()])
        way.push_back(item->object);
    return way;
}

void Game35Board::Hint()
{
    HOTFIX();
    for (const Ref<Object>& item : Next())
        item->Find<Game35Item>()->Hinted = true;
    Refresh();
}

void Game35Board::Mark(const std::vector<Ref<Object>>& characters)
{
    HOTFIX(characters);
    // Items outside the list lose their mark, so an empty list clears the board.
    for (const auto& word : words)
        for (const Ref<Game35Item>& item : word)
            if (item)
                item->Selected = std::ranges::count(characters, Ref<Object>(item->object)) > 0;
    Refresh();
}

void Game35Board::Refresh()
{
    for (const auto& word : words)
        for (const Ref<Game35Item>& item : word) {
            if (!item)
                continue; // It has vanished.
            // The first state that holds wins: a hinted item that is drawn looks selected, and a
            // wrong one looks wrong. Each list needs four colours.
            const std::vector<Color>& colors = item->Wronged ? definedItemWrongedColors
                : item->Selected                             ? definedItemSelectedColors
                : item->Hinted                               ? definedItemHintedColors
                                                             : definedItemNormalColors;
            item->value->SetColor(colors.at(0));
            for (const Ref<Picture>& circle : item->circles)
                circle->SetColor(colors.at(1));
            item->fore->SetColor(colors.at(2));
            item->back->SetColor(colors.at(3));
        }
}

// ---- The finger ----

std::vector<Ref<Object>> Game35Board::Drawn() const
{
    std::vector<Ref<Object>> drawn;
    for (Cell cell : rules.Line()) {
        // A cell of the line must have a word; its position among the word's cells is that of the
        // item.
        const size_t word = size_t(rules.WordAt(cell));
        const auto& places = rules.Words()[word].cells;
        drawn.push_back(words[word][std::ranges::find(places, cell) - places.begin()]->object);
    }
    return drawn;
}

void Game35Board::OnDown(int cell)
{
    HOTFIX(cell);
    const auto next = std::ranges::find_if(rules.Words(), &Game35Controller::Word::isThere);
    // With takesNextOnly a line may begin only in the word that Next gives, and nowhere when none
    // is left.
    if (takesNextOnly && (next == rules.Words().end() || !std::ranges::count(next->cells, CellOf(cell))))
        return;
    drawnBefore = 0;
    rules.Press(CellOf(cell));
    Follow();
}

void Game35Board::OnEnter(int cell)
{
    HOTFIX(cell);
    rules.Enter(CellOf(cell));
    Follow();
}

void Game35Board::Follow()
{
    const std::vector<Ref<Object>> drawn = Drawn();
    Mark(drawn);
    if (drawn.size() > drawnBefore)
        AudioManager::Instance()->PlayBeside("GameClick");
    drawnBefore = drawn.size();
}

void Game35Board::OnUp()
{
    HOTFIX();
    if (const std::optional<int> idiom = rules.Release()) {
        // Closed so that no new line begins while items shake, vanish or fall. Reject opens it
        // again itself.
        finger->SetOpen(false);
        Start(*idiom == Game35Controller::wrong ? Reject() : Accept(*idiom));
    }
}

// ---- Its answer ----

Routine Game35Board::Accept(int idiom)
{
    constexpr float vanishes = 0.4f, apart = 0.08f, falls = 0.3f;
    for (const auto& word : words)
        for (const Ref<Game35Item>& item : word)
            if (item)
                item->Hinted = false;
    Refresh();

    // Its name lights up on the next slip.
    const Ref<Object> slip = finishes->Children()[words.size() - size_t(Left())];
    // The found word still counts in Left, as Remove comes later: with 6 words and 4 left the
    // index is 2, the third slip.
    slip->FindBelow<Label>(Object::WithHidden)->SetText(idioms[idiom].idiom);
    slip->Find<Group>()->SetOpacity(1);
    ScaleTo(slip, 1, vanishes).From(1.15f);
    onFound(idiom);

    std::vector<Tween> moves;
    for (const Ref<Game35Item>& item : words[idiom]) {
        const float later = apart * float(moves.size());
        moves.push_back(ScaleTo(item, 0, vanishes).With(Ease::In).After(later));
    }
    WAIT(Together(moves));
    for (const Ref<Game35Item>& item : words[idiom])
        item->object->Destroy();

    // Removed only now, when its items are gone. The others may get new cells, and those whose
    // place differs are moved.
    rules.Remove(idiom);
    moves.clear();
    for (size_t i = 0; i < words.size(); ++i)
        for (size_t k = 0; const Ref<Game35Item>& item : words[i]) {
            // k is raised even for a vanished item, so it stays in step with the cells.
            const Cell cell = rules.Words()[i].cells[k++];
            if (item && item->object->LocalAt() != FloorAt(cell)->LocalAt())
                moves.push_back(MoveLocalTo(item, FloorAt(cell)->LocalAt(), falls).With(Ease::In));
        }
    if (!moves.empty()) {
        WAIT(Together(moves));
        AudioManager::Instance()->PlayBeside("Appear");
    }
    onFallen();
}

Routine Game35Board::Reject()
{
    constexpr float way = 15, time = 0.0625f;
    // This and the drawn items are taken before the wait, so what is shaken, coloured and reported
    // belongs to the same line.
    const bool isBackwards = rules.IsBackwards();
    const std::vector<Ref<Object>> drawn = Drawn();
    const auto show = [&](bool isWrong) {
        for (const Ref<Object>& one : drawn)
            one->Find<Game35Item>()->Wronged = isWrong;
        // Takes the selection away and repaints, so Wronged has to be set before.
        Mark({});
    };
    show(true);
    std::vector<Tween> shakes;
    for (const Ref<Object>& one : drawn) {
        std::vector<Tween> steps;
        // Every target is reckoned from the place before the shaking, so nothing drifts: eight
        // steps of 0.0625 s take half a second and end where they began.
        for (float up : { -way, 0.f, way, 0.f, -way, 0.f, way, 0.f })
            steps.push_back(MoveTo(one, one->At() + Vec2 { 0, up }, time));
        shakes.push_back(Sequence(steps));
    }
    WAIT(Together(shakes));
    show(false);
    finger->SetOpen(true);
    onWrong(isBackwards);
}
