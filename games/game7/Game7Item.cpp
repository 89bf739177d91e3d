#include "games/game7/Game7Item.h"
#include "stage/Random.h"

COMPONENT(Game7Item, Component)

void Game7Item::Init(Color color, bool isGiven)
{
    HOTFIX(color, isGiven);
    isInnate = isGiven;
    image->SetColor(color);
    FixedImg->object->SetActive(!isInnate);
}

void Game7Item::ShowNum(Sprite numeral)
{
    HOTFIX(numeral);
    HeadImg->object->SetActive(bool(numeral));
    HeadImg->SetSprite(std::move(numeral));
    HeadImg->object->SetScale(1);
}

void Game7Item::SetFixImg(bool isShow)
{
    HOTFIX(isShow);
    FixedImg->SetSprite(isShow ? SeleteImg : SeleteAdd);
}

void Game7Item::PlayItemAnim()
{
    HOTFIX();
    headCa->scaleAnimationList[0].playTime = Random::Between(0.1f, 0.8f);
    headCa->PlayScale(0);
}

void Game7Item::Dance()
{
    HOTFIX();
    HeadAngleAnimCa->PlayAngle(0);
}

void Game7Item::ChangeClashStatu(bool isOpen)
{
    HOTFIX(isOpen);
    WrongImg->SetActive(isOpen && !isInnate);
    WrongImgbg->SetActive(isOpen && !isInnate);
    if (isOpen) // A given one shakes, too: so the child sees what is in the way.
        Dance();
}

void Game7Item::ChangRightCount()
{
    HOTFIX();
    constexpr float landing = 0.2f;
    After(landing, [this] {
        for (const Ref<Object>& star : { Star, Star1 }) {
            star->SetActive(false);
            star->SetActive(true);
        }
    });
}
