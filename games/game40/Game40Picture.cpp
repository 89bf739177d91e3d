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
        ten->SetActive(word.PicName >= base && word.PicName < 2 * base);
        digit->SetSprite(Look("number-" + std::to_string(word.PicName % base)));
    } else {
        const std::vector<Sprite>* const groups[] = { &Animals, &Foods, nullptr, &Goods, &Vehicle };
        const bool isKnown = word.GroupID >= 1 && word.GroupID <= int(std::size(groups));
        const std::vector<Sprite>& all = *groups[isKnown ? word.GroupID - 1 : 0];
        const bool isThere = isKnown && word.PicName >= 1 && word.PicName <= int(all.size());
        const Sprite thing = isThere ? all[size_t(word.PicName) - 1] : Look(word.Name);
        icon->SetSprite(thing);
        shadow->SetSprite(thing);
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
