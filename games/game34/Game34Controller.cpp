/*
 * Splits a poem into sentences, takes characters out of them and mixes these with wrong ones for
 * the leaves. Open chooses the poem and must come first; each NextGroup then goes on where the
 * last group ended. Find looks for the gap that a leaf fits, and Fill closes it, until EmptyLeft
 * comes to 0. Write sets up sentences without gaps, and NextGroup builds on it.
 */
#include "games/game34/Game34Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

static bool CanBeMissing(const std::string& character)
{
    // Punctuation and spaces are never taken out, and neither do they become leaves.
    constexpr std::string_view marks[] = { "，", "。", "；", "、", " " };
    return std::ranges::find(marks, character) == std::end(marks);
}

static void CheckPoems(const TableCheck& check)
{
    const std::vector<Game34Poem> poems = RowsOf<Game34Poem>(check.rows);
    for (size_t i = 0; i < poems.size(); ++i)
        if (const size_t sentences = poems[i].Sentences().size(); !sentences || sentences % 2)
            check.complain(i, "A poem's sentences come in pairs.");
}
static const Table library { "Game34PoetryLibrary", ColumnsOf<Game34Poem>(), CheckPoems };
static const Table readings { "Game34Audio", ColumnsOf<Game34Reading>() };

std::vector<std::string> Game34Poem::Sentences() const
{
    // The last entry is the sentence being collected. A mark closes it only if it holds something,
    // so two marks in a row make no empty sentence. "AB，CD。" gives AB, CD and an empty rest, which
    // is removed at the end; a last sentence without a mark still counts.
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

std::string Game34Poem::SoundOf(int sentence) const
{
    // Sentences count from 0 here but from 1 in the names of the sounds: the first one of poem 7
    // is game34_7_1.
    return Subsection.empty() ? fmt::format("game34_{}_{}", PoetryID, sentence + 1) : Subsection.at(sentence);
}

std::vector<Game34Reading::Span> Game34Reading::Spans() const
{
    // Without both pairs of times there are no spans at all, so in a list that is not empty the
    // sentences start at index 2.
    if (NameTime.size() != 2 || WriterTime.size() != 2)
        return {};
    std::vector<Span> all { { NameTime[0], NameTime[1] }, { WriterTime[0], WriterTime[1] } };
    for (size_t i = 0; i < std::min(PoetryStarTime.size(), PoetryEndTime.size()); ++i)
        all.push_back({ PoetryStarTime[i], PoetryEndTime[i] });
    return all;
}

void Game34Controller::Open(int poetryId)
{
    HOTFIX(poetryId);
    const auto found = std::ranges::find(poems, poetryId, &Game34Poem::PoetryID);
    if (found == poems.end())
        throw std::out_of_range("there is no poem " + std::to_string(poetryId));
    poem = *found;
    sentences = poem.Sentences();
    if (!poem.Subsection.empty()) // What has no sound is left out.
        sentences.resize(std::min(sentences.size(), poem.Subsection.size()));
    // NextGroup starts at end, so this puts the first group at the beginning of the poem.
    first = end = 0;
}

int Game34Controller::GapsOf(int spaceCount) const
{
    HOTFIX(spaceCount);
    int gaps = 0;
    for (const std::string& sentence : sentences)
        gaps += std::min(spaceCount, int(std::ranges::count_if(CharactersOf(sentence), CanBeMissing)));
    return gaps;
}

void Game34Controller::Write(int from, int to)
{
    HOTFIX(from, to);
    first = from;
    end = to;
    characters.clear();
    for (int i = first; i < end; ++i)
        for (std::string& one : CharactersOf(sentences.at(i)))
            characters.push_back({ .value = std::move(one), .line = i - first });
}

void Game34Controller::NextGroup(int spaceCount)
{
    HOTFIX(spaceCount);
    constexpr int groupSize = 4, wrongLeaves = 4;
    // Six sentences come as 0 to 4 and then 4 to 6. After the last group from and to are equal,
    // and the group is empty.
    Write(end, std::min(end + groupSize, int(sentences.size())));
    leaves.clear();
    for (int line = 0; line < end - first; ++line) {
        // These point into characters, which must not grow or shrink while they are in use.
        std::vector<Character*> places;
        for (Character& one : characters)
            if (one.line == line && CanBeMissing(one.value))
                places.push_back(&one);
        // Shuffling and then cutting picks random places without taking one twice.
        std::ranges::shuffle(places, Random());
        places.resize(std::min(places.size(), size_t(spaceCount)));
        for (Character* place : places) {
            place->isBlank = place->isEmpty = true;
            // One leaf for each gap, so a character that is missing twice is there twice.
            leaves.push_back(place->value);
        }
    }

    // Wrong leaves come from all poems, but none equals a needed character, so none of them can
    // fill a gap. Each is taken once, and at most four remain.
    std::vector<std::string> others;
    for (const Game34Poem& one : poems)
        for (const std::string& sentence : one.Sentences())
            for (const std::string& character : CharactersOf(sentence))
                if (CanBeMissing(character) && !std::ranges::count(leaves, character)
                    && !std::ranges::count(others, character))
                    others.push_back(character);
    std::ranges::shuffle(others, Random());
    others.resize(std::min(others.size(), size_t(wrongLeaves)));
    leaves.insert(leaves.end(), others.begin(), others.end());
    std::ranges::shuffle(leaves, Random());
    // The last one is always needed: otherwise luck would earn the stars.
    const auto needed = std::ranges::find_if(leaves, [this](const std::string& leaf) { return Find(leaf) >= 0; });
    // Without gaps no leaf is needed, and the order stays as it is.
    if (needed != leaves.end())
        std::iter_swap(needed, leaves.end() - 1);
}

int Game34Controller::EmptyLeft() const
{
    HOTFIX();
    return int(std::ranges::count(characters, true, &Character::isEmpty));
}

int Game34Controller::Find(std::string_view leaf) const
{
    HOTFIX(leaf);
    // Filled gaps are passed over, so a second leaf with the same character goes to the next gap
    // that wants it.
    for (size_t i = 0; i < characters.size(); ++i)
        if (characters[i].isEmpty && characters[i].value == leaf)
            return int(i);
    return -1;
}

void Game34Controller::Fill(int character)
{
    HOTFIX(character);
    // isBlank stays true, which still tells a filled gap from a character that was there from the
    // start.
    characters.at(character).isEmpty = false;
}
