#include "games/game38/Game38ShopList.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/Label.h"
#include "stage/Tween.h"
#include <algorithm>
#include <fmt/format.h>

COMPONENT(Game38ShopList, Component)

// A right basket is ticked while the list unrolls: the shopper wants to go home. What is wrong is looked at line by
// line.
Routine Game38ShopList::Check(Ref<Game38Board> board, std::vector<Game38Controller::Line> bought)
{
    HOTFIX_ROUTINE(board, bought);
    constexpr float opening = 0.3f, base = 300;
    constexpr Color red { 1, 0, 0 };
    const bool isRight = std::ranges::all_of(bought, &Game38Controller::Line::isRight);
    const float looking = isRight ? 0 : 0.4f, judged = isRight ? 0.15f : 0.6f, end = isRight ? 0.1f : 0.6f;
    const float loud = isRight ? 0.5f : 1; // Then praise is heard meanwhile.
    UIUtils::DestroyChildren(lines);
    object->SetActive(true);
    if (!isRight)
        AudioManager::Instance()->PlayTempSound("game38_checkresult", "Game/SingleGame/SingleGame38");
    ScaleTo(panel, 1, opening).With(Ease::Pop).From(0.f);
    const float height = lines->Size().y / float(std::max<size_t>(bought.size(), 3));
    std::vector<Ref<Object>> rows;
    for (size_t i = 0; i < bought.size(); ++i) {
        const Ref<Object> row = rows.emplace_back(line->Copy(lines));
        row->SetAt({ 0, height * (float(bought.size() - 1) / 2 - float(i)) });
        row->SetScale(height / base);
        row->Child("Divider")->SetActive(i > 0);
        row->Child("Picture")->Find<Picture>()->SetSprite(board->SpriteOf(bought[i].good));
        row->Child("Count")->Find<Label>()->SetText(fmt::format("×{}", bought[i].count));
        row->SetActive(true);
    }
    WAIT(Seconds(opening + looking));
    for (size_t i = 0; i < bought.size(); ++i) {
        const Ref<Object> mark = rows[i]->Child(bought[i].isRight ? "Right" : "Wrong");
        const Ref<Picture> picture = rows[i]->Child("Picture")->Find<Picture>();
        ScaleTo(picture, 1, opening).With(Ease::Pop).From(0.7f);
        WAIT(Seconds(looking));
        if (!bought[i].isRight) {
            picture->SetSprite(Sprite(picture->GetSprite().Name() + "_gray"));
            rows[i]->Child("Count")->Find<Label>()->SetColor(red);
        }
        mark->SetActive(true);
        ScaleTo(mark, 1, opening).With(Ease::Pop).From(0.f);
        AudioManager::Instance()->PlayBeside(bought[i].isRight ? "GameRight" : "GameWrong", 1, loud);
        liangliang->Feel(bought[i].isRight ? Mood::Glad : Mood::Sorry);
        WAIT(Seconds(judged));
    }
    WAIT(Seconds(end));
}

void Game38ShopList::Close(std::function<void()> then)
{
    HOTFIX(then);
    constexpr float closing = 0.2f;
    if (!object->IsActive())
        return then();
    ScaleTo(panel, 0, closing).With(Ease::In).Then(this, [this, then = std::move(then)] {
        object->SetActive(false);
        then();
    });
}
