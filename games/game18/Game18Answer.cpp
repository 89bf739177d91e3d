/*
 * Fills and moves the panel that asks a question about the cakes. Show sets up the ovens, the cake
 * and one copied Game18Opinion for each number, whose click is passed on through onClick. CountOut
 * later lays numbered copies of the cake into proof and may hide the cake asked for; the next Show
 * clears the copies and brings that cake back.
 */
#include "games/game18/Game18Answer.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Tween.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"
#include <cmath>

COMPONENT(Game18Opinion, Component)
COMPONENT(Game18Answer, Component)

// ---- A number ----

void Game18Opinion::Show(int number, bool isAnswer, float side, bool hasDots)
{
    HOTFIX(number, isAnswer, side, hasDots);
    IsAnswer = isAnswer;
    object->SetSize({ side, side });
    constexpr float corner = 0.24f, raised = 0.11f;
    roundRectangleImage->SetRounding(side * corner);
    text->SetText(std::to_string(number));
    // The sprites start at one, so 3 uses definedDots[2]. Zero, or a number beyond the last
    // sprite, is shown without dots and its text stays where it was.
    hasDots = hasDots && number > 0 && number <= std::ssize(definedDots);
    dots->object->SetActive(hasDots);
    if (hasDots) {
        dots->SetSprite(definedDots[size_t(number) - 1]);
        text->object->SetAt({ 0, side * raised });
    }
    SetType(Game18OpinionType::Normal);
}

void Game18Opinion::SetType(Game18OpinionType type)
{
    HOTFIX(type);
    // The order must match that of Game18OpinionType, whose value is the index.
    const Color colors[] = { definedNormalColor, definedCorrectColor, definedIncorrectColor };
    roundRectangleImage->SetColor(colors[int(type)]);
}

// ---- The panel ----

void Game18Answer::Show(const Game18Question& question, int lines, bool hasDots)
{
    HOTFIX(question, lines, hasDots);
    ShowOvens(question.oven, lines);
    Question1->SetActive(question.oven >= 0);
    Question2->SetActive(question.oven < 0);
    answerSpecifiedCake->SetTexture(question.cake);
    answerSpecifiedCake->object->SetActive(true);
    UIUtils::DestroyChildren(proof);

    UIUtils::DestroyChildren(opinionContainer);
    constexpr float large = 240, small = 160;
    const float side = question.opinions.size() > 3 ? small : large;
    for (int i = 0; i < std::ssize(question.opinions); ++i) {
        const Ref<Object> made = opinionTemplate->Copy(opinionContainer);
        made->SetActive(true);
        const Ref<Game18Opinion> opinion = made->Find<Game18Opinion>();
        opinion->Show(question.opinions[i], i == question.correctIndex, side, hasDots);
        UiEventListener::Get(made)->onClick.Add(this, [this, opinion](Ref<Object>) { onClick(opinion); });
    }
    object->SetActive(true);
    slide->PlayPoint(0);
}

void Game18Answer::ShowOvens(int oven, int lines)
{
    constexpr float room = 430, most = 340;
    const bool isAlone = oven >= 0 || lines == 1;
    // Several ovens share the room: two get 215 each, three about 143.
    const float side = isAlone ? most : room / float(lines);
    for (int i = 0; i < std::ssize(ovens); ++i) {
        ovens[i]->SetSize({ side, side });
        // A question about all with a single line has oven -1; it shows the first oven, as the
        // plate below does.
        ovens[i]->SetActive(isAlone ? i == std::max(oven, 0) : i < lines);
    }
    plate->object->SetActive(isAlone);
    if (!isAlone)
        return;
    const Game18Name& name = definedNames.at(std::max(oven, 0));
    plate->SetSprite(name.plate);
    ovenSpecifiedText->SetText(name.text);
    ovenSpecifiedText->outlineColor = name.outline;
    ovenSpecifiedText->Changed();
}

float Game18Answer::CountOut(int count, float each)
{
    HOTFIX(count, each);
    UIUtils::DestroyChildren(proof);
    // With nothing to count the cake stays, so that the panel is not left empty.
    answerSpecifiedCake->object->SetActive(count == 0);
    // The grid is about square: 7 cakes give 3 columns and 3 rows. The lower bound of 1 keeps a
    // count of 0 from dividing by zero.
    const int columns = std::max(int(std::ceil(std::sqrt(float(count)))), 1), rows = (count + columns - 1) / columns;
    const float side = std::min(proof->Size().x / float(columns), 180.f),
                picture = answerSpecifiedCake->object->Size().x;
    for (int i = 0; i < count; ++i) {
        const Ref<Object> cake = answerSpecifiedCake->object->Copy(proof);
        cake->SetActive(true);
        // Centres the columns on x = 0: three of them with side 180 stand at -180, 0 and 180. Row
        // 0 is on top; i / columns has to be a whole division.
        cake->SetAt({ side * (float(i % columns) - float(columns - 1) / 2),
            side * (float(rows - 1) / 2 - float(i / columns)) });
        cake->Find<Game18Cake>()->SetNumber(i + 1);
        // Each cake grows from nothing in its turn to 0.85 of its cell, which leaves a gap between
        // neighbours.
        ScaleTo(cake, 0.85f * side / picture, 0.2f).From(0.f).After(each * float(i)).With(Ease::Pop);
        After(each * float(i), [i] { // below what 亮亮 says
            AudioManager::Instance()->PlayBeside("Ding2", std::pow(1.06f, float(i)), 0.5f);
        });
    }
    // The last cake starts one `each` earlier than this, so its 0.2 seconds of growing fit in if
    // `each` is no shorter.
    return each * float(count);
}

void Game18Answer::ShowCake()
{
    HOTFIX();
    constexpr float hop = 0.2f, wide = 1.15f;
    Sequence(ScaleTo(answerSpecifiedCake, wide, hop), ScaleTo(answerSpecifiedCake, 1, hop)).Repeat(2);
}

void Game18Answer::Leave()
{
    HOTFIX();
    slide->PlayPoint(1);
}

std::string Game18Answer::Voice(const Game18Question& question, int lines) const
{
    HOTFIX(question, lines);
    // The order matters: oven -1 is caught first and so never reaches definedNames.at.
    return question.oven < 0 ? "Game18All" : lines == 1 ? "Game18One" : definedNames.at(question.oven).voice;
}
