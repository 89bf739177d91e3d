#include "games/game34/Game34Controller.h"
#include "content/Table.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>
#include <stdexcept>

static void CheckPoems(const TableCheck& check)
{
    const std::vector<Game34Poem> poems = RowsOf<Game34Poem>(check.rows);
    for (size_t i = 0; i < poems.size(); ++i) {
        const std::vector<std::string> sentences = poems[i].Sentences();
        const bool areAlike = std::ranges::all_of(
            sentences, [&](const std::string& one) { return one.size() == sentences.front().size(); });
        if (sentences.empty() || sentences.size() % 4 || !areAlike)
            check.complain(i, "A poem has four or eight sentences of the same length.");
    }
}
static const Table library { "Game34PoetryLibrary", ColumnsOf<Game34Poem>(), CheckPoems };

std::vector<std::string> Game34Poem::Sentences() const
{
    std::vector<std::string> all(1);
    for (const std::string& character : CharactersOf(Content)) {
        if (character != "，" && character != "。")
            all.back() += character;
        else if (!all.back().empty())
            all.emplace_back();
    }
    if (all.back().empty())
        all.pop_back();
    return all;
}

void Game34Controller::Open(int poetryId)
{
    const auto found = std::ranges::find(poems, poetryId, &Game34Poem::PoetryID);
    if (found == poems.end())
        throw std::out_of_range("there is no poem " + std::to_string(poetryId));
    poem = *found;
    sentences = poem.Sentences();
    first = end = 0;
}

void Game34Controller::NextGroup(int spaceCount)
{
    constexpr int groupSize = 4, wrongLeaves = 4;
    first = end;
    end = std::min(first + groupSize, int(sentences.size()));
    characters.clear();
    leaves.clear();
    for (int i = first; i < end; ++i) {
        const size_t begin = characters.size();
        for (std::string& one : CharactersOf(sentences[i]))
            characters.push_back({ .value = std::move(one) });
        std::vector<size_t> places(characters.size() - begin);
        std::iota(places.begin(), places.end(), begin);
        std::ranges::shuffle(places, Random());
        places.resize(size_t(spaceCount));
        for (const size_t place : places) {
            characters[place].isBlank = characters[place].isEmpty = true;
            leaves.push_back(characters[place].value);
        }
    }

    std::vector<std::string> others;
    for (const Game34Poem& one : poems)
        for (const std::string& sentence : one.Sentences())
            for (const std::string& character : CharactersOf(sentence))
                if (!std::ranges::count(leaves, character) && !std::ranges::count(others, character))
                    others.push_back(character);
    std::ranges::shuffle(others, Random());
    others.resize(std::min(others.size(), size_t(wrongLeaves)));
    leaves.insert(leaves.end(), others.begin(), others.end());
    std::ranges::shuffle(leaves, Random());
}

int Game34Controller::EmptyLeft() const { return int(std::ranges::count(characters, true, &Character::isEmpty)); }

int Game34Controller::Find(std::string_view leaf) const
{
    for (size_t i = 0; i < characters.size(); ++i)
        if (characters[i].isEmpty && characters[i].value == leaf)
            return int(i);
    return -1;
}
