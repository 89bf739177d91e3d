#include "games/game40/Game40Picture.h"
#include "stage/HotFix.h"

COMPONENT(Game40Picture, Component)
COMPONENT(Game40Item, Component)

static Sprite Look(const std::string& name)
{
    return Sprite("Game/SingleGame/SingleGame40/Sprite/DefaultLoad/" + name);
}

void Game40Picture::Init(const Game40Word& word)
{
    HOTFIX(word);
    isNumber = word.GroupID == Game40Word::numbers;
    if (isNumber) {
        constexpr int base = 10;
        ten->SetActive(word.PicName >= base);
        digit->SetSprite(Look("number-" + std::to_string(word.PicName % base)));
    } else {
        icon->SetSprite(Look(word.Name));
        shadow->SetSprite(Look(word.Name));
    }
    ShowShadow(false);
}

void Game40Picture::ShowShadow(bool isShadow)
{
    HOTFIX(isShadow);
    number->SetActive(isNumber && !isShadow);
    icon->object->SetActive(!isNumber && !isShadow);
    shadow->object->SetActive(!isNumber && isShadow);
    if (isNumber && isShadow) {
        icon->SetSprite(Look("unknown"));
        icon->object->SetActive(true);
    }
}
