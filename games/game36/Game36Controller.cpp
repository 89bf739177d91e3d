#include "games/game36/Game36Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/text/Characters.h"
#include <algorithm>

static void CheckWords(const TableCheck& check)
{
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        const std::string word = check.rows[i].TryGetString("Name", "");
        if (word.empty() || word.front() == ' ' || word.find("  ") != std::string::npos)
            check.complain(i, "no letter leads to this word's first or second blank");
    }
}
static const Table words { "Game36WordConfig", ColumnsOf<Game36Word>(), CheckWords };

std::vector<Game36Word> Game36Controller::Draw(const std::vector<Game36Word>& all, int group, int count)
{
    HOTFIX_STATIC(all, group, count);
    std::vector<Game36Word> drawn = all;
    std::erase_if(drawn, [group](const Game36Word& word) { return word.GroupID > group; });
    std::ranges::shuffle(drawn, Random());
    const auto isOwn = [group](const Game36Word& word) { return word.GroupID == group; };
    const auto others = std::ranges::stable_partition(drawn, isOwn).begin();
    // Half of them stay in front; then come any.
    const auto half = std::min(drawn.begin() + (count + 1) / 2, others);
    std::ranges::shuffle(half, drawn.end(), Random());
    drawn.resize(std::min(drawn.size(), size_t(count)));
    std::ranges::shuffle(drawn, Random());
    return drawn;
}

bool Game36Controller::IsDone() const
{
    HOTFIX();
    return charsIndex >= CharactersOf(allchars).size();
}

bool Game36Controller::IsNext(std::string_view letter) const
{
    HOTFIX(letter);
    return !IsDone() && CharactersOf(allchars)[charsIndex] == letter;
}

void Game36Controller::Spell()
{
    HOTFIX();
    ++charsIndex;
    if (IsNext(" "))
        ++charsIndex;
}

CALLS(Game36Controller::Draw)
