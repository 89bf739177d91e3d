#include "games/game40/Game40Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/text/Characters.h"
#include "stage/text/Letters.h"
#include <algorithm>
#include <cctype>
#include <numeric>
#include <set>
#include <utility>

static const Table wordTable { "Game40GroupConfig", ColumnsOf<Game40Word>() };

static std::set<std::string> TokensOf(const std::string& text)
{
    std::set<std::string> tokens;
    std::string token;
    for (const std::string& letter : CharactersOf(text + " ")) {
        if (IsLetter(FirstCharacter(letter).code) || letter == "_")
            token += letter.size() == 1 ? std::string(1, char(std::tolower(uint8_t(letter[0])))) : letter;
        else if (!token.empty())
            tokens.insert(std::exchange(token, {}));
    }
    return tokens;
}

bool Game40Word::WasSaid(const std::string& heard) const
{
    const std::set<std::string> said = TokensOf(heard), name = TokensOf(Name), like = TokensOf(SoundedLike);
    return (!name.empty() && std::ranges::includes(said, name))
        || std::ranges::any_of(said, [&](const std::string& token) { return like.contains(token); });
}

template <class T> static void Shuffle(std::vector<T>& all) { std::ranges::shuffle(all, Random()); }

void Game40Controller::Deal(int group, int targetCount, int pairs, bool isUpperLonger)
{
    HOTFIX(group, targetCount, pairs, isUpperLonger);
    std::vector<int> drawn;
    for (int i = 0; i < std::ssize(words); ++i)
        if (words[i].GroupID == group)
            drawn.push_back(i);
    Shuffle(drawn);
    targetCount = std::min(targetCount, int(drawn.size()));
    pairs = std::min(pairs, int(drawn.size()) - targetCount);
    drawn.resize(size_t(pairs + targetCount)); // Those without a partner come last.
    std::ranges::stable_partition(drawn, [this](int word) { return said.contains(word); });

    pictures.assign(size_t(2 * places), none);
    isFound.assign(pictures.size(), false);
    targets.clear();
    found = 0;
    for (const bool isLonger : { true, false }) {
        std::vector<int> free(size_t(places), 0);
        std::iota(free.begin(), free.end(), isLonger == isUpperLonger ? 0 : places);
        Shuffle(free);
        for (int i = 0; i < pairs + (isLonger ? targetCount : 0); ++i) {
            pictures[free.at(i)] = drawn[i];
            if (i >= pairs)
                targets.push_back(free[i]);
        }
    }
}

bool Game40Controller::IsTarget(int place) const
{
    HOTFIX(place);
    return std::ranges::count(targets, place) > 0 && !isFound.at(place);
}

int Game40Controller::PartnerOf(int place) const
{
    HOTFIX(place);
    const int picture = pictures.at(place);
    for (int other = 0; other < std::ssize(pictures); ++other)
        if (other != place && pictures[other] == picture)
            return other;
    return none;
}

void Game40Controller::Find(int place)
{
    HOTFIX(place);
    found += IsTarget(place);
    said.insert(pictures.at(place));
    isFound.at(place) = true;
}
