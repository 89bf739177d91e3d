#include "games/game18/Game18Teaching.h"
#include "games/framework/Answer.h"

COMPONENT(Game18Teaching, BaseTeaching)
COMPONENT(Game18Step1, BaseTeachingStep)
COMPONENT(Game18Step2, BaseTeachingStep)
COMPONENT(Game18Step3, BaseTeachingStep)

static constexpr int counted = 0, other = 4; // cakes

void Game18Step1::Started()
{
    HOTFIX();
    cake->SetTexture(counted);
    cake->border->SetActive(true);
    SayThen("Game18_1");
}

void Game18Step2::Started()
{
    HOTFIX();
    constexpr float apart = 1.25f, moveTime = 2.7f;
    std::vector<Game18Sent> row;
    for (const int cake : { counted, counted, other, counted, counted, other, counted, counted })
        row.push_back({ cake, apart * float(row.size()) });
    conveyor->Show(0, row);
    int number = 0;
    for (size_t i = 0; i < row.size(); ++i)
        if (row[i].cake == counted)
            conveyor->Cakes()[i]->SetNumber(++number);
    conveyor->onEaten.Add(this, [this, last = int(row.size()) - 1](int eaten) {
        constexpr float pause = 1;
        if (eaten == last)
            Execute(pause, [this] { Next(); });
    });
    conveyor->Run(moveTime);
    Say("Game18_2");
}

void Game18Step3::Started()
{
    HOTFIX();
    answer->onClick.Add<&Game18Step3::OnClick>(this);
    answer->Show({ .oven = 0, .cake = counted, .opinions = { 2, 6 }, .correctIndex = 1 }, 1, false);
    SayThen("Game18_3", [this] { isOpen = true; });
}

Ref<Object> Game18Step3::NextPiece()
{
    HOTFIX();
    for (const Ref<Game18Opinion>& opinion : answer->object->FindAllBelow<Game18Opinion>())
        if (isOpen && opinion->IsAnswer)
            return opinion->object;
    return nullptr;
}

void Game18Step3::OnClick(Ref<Game18Opinion> opinion)
{
    HOTFIX(opinion);
    if (!isOpen)
        return OnClickEnd(trigger); // It is eager to try.
    if (!std::exchange(opinion->Clickable, false))
        return;
    opinion->SetType(opinion->IsAnswer ? Game18OpinionType::Correct : Game18OpinionType::Incorrect);
    const float seconds = ShowAnswer(opinion->IsAnswer ? Answer::Right : Answer::Wrong, opinion->object);
    constexpr float pause = 0.5f;
    isOpen = false;
    Execute(seconds + pause, [this, opinion] {
        if (opinion->IsAnswer)
            return teaching->OpenSettle();
        opinion->SetType(Game18OpinionType::Normal);
        answer->ShowCake();
        isOpen = true;
    });
}
