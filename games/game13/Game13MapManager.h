#pragma once
#include "games/game13/Game13Item.h"
#include "stage/Event.h"
#include "stage/Layout.h"

// The board that turns, with all its cards. The game and its tutorial are played on it.
class Game13MapManager : public Component {
public:
    FIELDS(game13ItemTemplate, gridGroup, frame, frames, targetBgs, list, nowItems)
    METHODS(RefreshMapData, PlayEnterAnimation, PlayExitAnimation, FlipTargets, ShowRightGrid, HasTwins, onTapped)

    void RefreshMapData(int mapConfigId, int targetCount); // New cards, which are not seen yet
    void PlayEnterAnimation();
    Routine PlayExitAnimation();    // All turn back in a wave, and go.
    void FlipTargets(bool isFront); // The stars come, or hide again.
    void ShowRightGrid();           // the stars that were not found

    bool HasTwins() const { return nowItems.size() == 2 * Game13Controller::friends; } // for every friend
    Event<Ref<Game13Item>> onTapped;
    std::vector<Ref<Game13Item>> nowItems; // row by row

private:
    Ref<Game13Item> game13ItemTemplate;
    Ref<Grid> gridGroup;
    Ref<Picture> frame, targetBgs;
    std::vector<Sprite> frames; // for each colour of the cards
    std::vector<Color> list;    // and of the ground
};
