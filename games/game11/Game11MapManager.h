#pragma once
#include "games/game11/Game11Controller.h"
#include "games/game11/Game11Item.h"
#include "stage/Layout.h"

// The board with its cards. The game and its tutorial are played on it.
class Game11MapManager : public Component {
public:
    FIELDS(itemTf, group, items, rules)
    METHODS(Next, Refresh, Tap, Rules, onTapped)
    STATE(judgedUntil)

    void Refresh(int mapId, int startingNumber, int eequidiffer); // mapId: its place in Game11MapSizeConfig, from 1 on
    bool Tap(int card);                                           // tells whether it was this card's turn
    Ref<Object> Next() const;                                     // the card whose turn it is
    const Game11Controller& Rules() const { return rules; }

    Event<int> onTapped;                // by the number of the card
    std::vector<Ref<Game11Item>> items; // made so far; smaller boards hide some

private:
    void AddCard();

    Game11Controller rules;
    Ref<Object> itemTf; // the card that is copied
    Ref<Grid> group;
    std::vector<double> judgedUntil; // Small fingers tap twice: so long a card takes no further tap.
};
