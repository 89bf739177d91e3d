#pragma once
#include "games/game25/Game25Controller.h"
#include "games/game25/Game25Money.h"
#include "stage/Picture.h"

// An article rides in on the belt, its price comes down, and there is money to pay it with. The game and its tutorial
// are played here.
class Game25Shop : public Component {
public:
    FIELDS(merchandise, picture, price, sign, plate, conveyor, moneyContainer, moneyTemplate,
        definedMerchandisesTextures, dear, counter, moneys, rules)
    METHODS(Next, Offer, RideIn, RideOut, Cheer, ShowMoney, ShowSelection, onTapped, onChanged)
    STATE(article, finger)

    void Offer();                             // another article, with price and money as the rules have them
    void RideIn(std::function<void()> then);  // the article, and then its price
    void RideOut(std::function<void()> then); // and the money goes, too
    void Cheer();                             // The article hops: it is bought.
    void ShowMoney();
    void ShowSelection();     // as the rules have it
    Ref<Object> Next() const; // the piece to touch now

    Event<int> onTapped; // by the number of the piece
    Event<> onChanged;   // A module has set the sum, or the price.
    void Changed() override { onChanged(); }

    Game25Controller rules;
    Ref<Object> plate; // with the price
    std::vector<Ref<Game25Money>> moneys;

private:
    void Place(float x);

    Ref<Object> merchandise, sign; // what moves
    Ref<Picture> picture;          // of the article
    Ref<Label> price;
    Ref<Object> conveyor, moneyContainer, moneyTemplate;
    std::vector<Sprite> definedMerchandisesTextures;
    std::vector<int> dear; // The others cost 20 yuan at most.
    Ref<Object> counter;   // where the money lies that was chosen
    int article = 0;
    static constexpr int none = -1;
    int finger = none; // that rests on a piece; another one does nothing
};
