/*
 * Draws a level's cakes and the questions about them. CalculateValues first corrects the wanted
 * round, then picks the kinds, fills lines in SendCakes and at last calls Ask. That order is
 * needed, because Ask takes the right answers from lines through Count.
 */
#include "games/game18/Game18Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>
#include <numeric>

Game18Round Game18Round::Possible(int cakes) const
{
    Game18Round possible = *this;
    for (int& count : possible.ItemCounts)
        count = std::max(count, 1);
    // Comes before the question limits, which build on it: 2 kinds on 3 belts allow at most 6
    // questions about one oven. cakes must be at least 1, or the clamp has no valid range.
    possible.ItemTypeCount = std::clamp(ItemTypeCount, 1, cakes);
    possible.Question1Num = std::clamp(Question1Num, 0, possible.ItemTypeCount * int(ItemCounts.size()));
    possible.Question2Num = std::clamp(Question2Num, 0, possible.ItemTypeCount);
    // Without this a round that wants no questions would leave QuestionCount an upper limit of 0,
    // below its lower one.
    if (possible.Question1Num + possible.Question2Num == 0)
        possible.Question2Num = 1;
    possible.QuestionCount = std::clamp(QuestionCount, 1, possible.Question1Num + possible.Question2Num);
    possible.OpinionCount = std::max(OpinionCount, 1);
    return possible;
}

void Game18Controller::CalculateValues(const Game18Round& wanted, int cakes)
{
    HOTFIX(wanted, cakes);
    const Game18Round round = wanted.Possible(cakes);
    std::vector<int> all(size_t(cakes), 0);
    std::iota(all.begin(), all.end(), 0);
    const std::vector<int> drawn = Linq::TakeRandom(all, round.ItemTypeCount);
    kinds = round.ItemTypeCount;
    SendCakes(round, drawn);
    Ask(round, drawn);
}

void Game18Controller::SendCakes(const Game18Round& round, const std::vector<int>& kinds)
{
    const auto isMissing = [this](int kind) { return Count(-1, kind) == 0; };
    // Only asked for where it can come true: 2 cakes can never show 3 kinds, and the loop below
    // would not end.
    const bool areAllNeeded = round.ItemCounts.size() == 1 && round.ItemCounts[0] >= std::ssize(kinds);
    do {
        lines.clear();
        ObservationTime = 0;
        for (const int count : round.ItemCounts) {
            std::vector<Game18Sent>& line = lines.emplace_back();
            for (float at = 0; std::ssize(line) < count; at += Random::Between(round.MinGenTime, round.MaxGenTime))
                line.push_back({ Linq::Random(kinds), at });
            // Time for the last cake to ride across, and a second more: sent at 4 with a MoveTime
            // of 5 it gives 10. Possible has made each count at least 1, so back() exists.
            ObservationTime = std::max(ObservationTime, line.back().at + round.MoveTime + 1);
        }
    } while (areAllNeeded && std::ranges::any_of(kinds, isMissing)); // Small children are asked about what they saw.
}

int Game18Controller::Count(int oven, int cake) const
{
    HOTFIX(oven, cake);
    int count = 0;
    for (int i = 0; i < std::ssize(lines); ++i)
        if (oven < 0 || oven == i)
            count += int(std::ranges::count(lines[i], cake, &Game18Sent::cake));
    return count;
}

void Game18Controller::Ask(const Game18Round& round, const std::vector<int>& kinds)
{
    std::vector<Game18Question> ofOne, ofAll;
    for (const int kind : kinds) {
        ofAll.push_back({ -1, kind });
        for (int oven = 0; oven < std::ssize(lines); ++oven)
            ofOne.push_back({ oven, kind });
    }
    Questions = Linq::TakeRandom(ofOne, round.Question1Num);
    for (const Game18Question& question : Linq::TakeRandom(ofAll, round.Question2Num))
        Questions.push_back(question);
    // A second draw, from both sorts together, so how many of each are asked is left to chance.
    Questions = Linq::TakeRandom(Questions, round.QuestionCount);

    for (Game18Question& question : Questions) {
        const int answer = Count(question.oven, question.cake), others = round.OpinionCount - 1;
        // Cut to a whole number, at least 1, or the loop below would not move on: 0.3 of 7 gives
        // 2.
        const int step = std::max(int(round.AnswerStepRatio * float(answer)), 1);
        std::vector<int>& opinions = question.opinions;
        // Goes down no further than zero and always has enough numbers above. Answer 7, step 2 and
        // 4 opinions give 1, 3, 5, 7, 9, 11, 13, of which four remain.
        for (int number = answer - step * std::min(others, answer / step); number <= answer + step * others;
             number += step)
            opinions.push_back(number);
        while (std::ssize(opinions) > round.OpinionCount) // The answer may stand anywhere.
            if (Random::Chance(0.5f)) {
                if (opinions.front() != answer)
                    opinions.erase(opinions.begin());
            } else if (opinions.back() != answer) {
                opinions.pop_back();
            }
        // Searched only now, since each number erased in front has moved the answer.
        question.correctIndex = int(std::ranges::find(opinions, answer) - opinions.begin());
    }
}
