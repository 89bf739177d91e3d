#include "games/game6/Game6Item.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game6Item, Component)

// The larger its number, the larger the drop
static float SizeOf(int number) { return number <= 5 ? 0.7f : number <= 20 ? 0.9f : 1; }

void Game6Item::Created()
{
    scaleAnim->scaleAnimationList[1].playTime = Random::Between(0.3f, 0.6f); // They come out of step.
    if (num > 0)
        Init(num, SpriteColor); // as its template says
    UiEventListener::Get(object)->onClick.Add(this, [this](Ref<Object>) {
        if (num > 0 && !isDisable)
            onTapped(this);
    });
}

void Game6Item::SetShadowSize(float width, float height) { HOTFIX(width, height); }

void Game6Item::GameOver()
{
    HOTFIX();
    scaleAnim->PlayScale(0);
}

void Game6Item::Init(int number, Color color)
{
    HOTFIX(number, color);
    num = number;
    SpriteColor = color;
    numTxt->SetText(std::to_string(number));
    RefreshItem();
    drop->SetScale(SizeOf(number));
    Item->SetActive(true);
    scaleAnim->PlayScale(1);
}

void Game6Item::Choose()
{
    HOTFIX();
    isDisable = true;
    hit->SetActive(true);
    ItemBg->SetColor(imageColor);
    numTxt->SetColor(textColor);
    numTxt->outlineColor = Color(1, 1, 1, 0);
}

void Game6Item::ShowWrongAction()
{
    HOTFIX();
    ItemAnim->PlayAngle(0);
}

void Game6Item::RefreshItem()
{
    HOTFIX();
    constexpr float dark = 0.58f;
    isDisable = false;
    hit->SetActive(false);
    ItemBg->SetColor(SpriteColor);
    numTxt->SetColor({});
    numTxt->outlineColor = SpriteColor * Color(dark, dark, dark);
    numTxt->Redraw();
}

void Game6Item::ShowSum(int total)
{
    HOTFIX(total);
    num = total;
    RefreshItem();
    isDisable = true;
    numTxt->SetText(std::to_string(total));
    SetNewScale(total);
}

void Game6Item::SetNewScale(int total)
{
    HOTFIX(total);
    ScaleTo(drop, SizeOf(total), 0.2f);
}

void Game6Item::Hide()
{
    HOTFIX();
    num = 0;
    numTxt->SetText("");
    Item->SetActive(false);
}
