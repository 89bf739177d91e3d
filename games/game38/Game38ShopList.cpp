#include "games/game38/Game38ShopList.h"
#include "framework/AudioManager.h"
#include "framework/UIUtils.h"
#include "stage/Label.h"
#include "stage/Tween.h"
#include <fmt/format.h>

COMPONENT(Game38ShopList, Component)

Routine Game38ShopList::Check(Ref<Game38Board> board, std::vector<Game38Controller::Line> bought)
{
    HOTFIX_ROUTINE(board, bought);
    constexpr float opening = 0.36f, shown = 0.5f, judged = 0.7f, pause = 0.6f, closing = 0.24f, base = 300;
    constexpr Color red { 1, 0, 0 };
    UIUtils::DestroyChildren(lines);
    object->SetActive(true);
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
    WAIT(Seconds(opening + shown * 2));
    bool isRight = true;
    for (size_t i = 0; i < bought.size(); ++i) {
        const Ref<Object> mark = rows[i]->Child(bought[i].isRight ? "Right" : "Wrong");
        const Ref<Picture> picture = rows[i]->Child("Picture")->Find<Picture>();
        isRight &= bought[i].isRight;
        ScaleTo(picture, 1, shown).With(Ease::Pop).From(0.7f);
        WAIT(Seconds(shown));
        if (!bought[i].isRight) {
            picture->SetSprite(Sprite(picture->GetSprite().Name() + "_gray"));
            rows[i]->Child("Count")->Find<Label>()->SetColor(red);
        }
        mark->SetActive(true);
        ScaleTo(mark, 1, opening).With(Ease::Pop).From(0.f);
        AudioManager::Instance()->PlayBeside(bought[i].isRight ? "GameRight" : "GameWrong");
        liangliang->Feel(bought[i].isRight ? Mood::Glad : Mood::Sorry);
        WAIT(Seconds(judged));
    }
    WAIT(Seconds(pause));
    WAIT(ScaleTo(panel, 0, closing).With(Ease::In));
    object->SetActive(false);
}
