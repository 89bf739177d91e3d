#pragma once
#include "games/framework/GameOf.h"
#include "games/game6/Game6Controller.h"
#include "games/game6/Game6Item.h"
#include "widgets/SequenceAnimation.h"

class Grid;

// Numbers that add up to the one on the flower melt into it.
class Game6Node : public GameOf<Game6Round> {
public:
    FIELDS(colors, gridGroup, itemTemplate, targetNumTxt, wishTxt, TargetAnim, SeqAnim, Controller)
    METHODS(RefreshMapData, NewPuzzle, Wish, OnTapped, Right, Wrong, ClearItem)
    STATE(allItems, currentSelectItems, routine)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    using Items = std::vector<Ref<Game6Item>>;
    void ClearItem();
    Items RefreshMapData(); // gives the new places
    void NewPuzzle();
    void Wish();
    Routine CreateNumGroup();
    void OnTapped(Ref<Game6Item> item);
    void Right();
    Routine RightAnim(Items chosen, std::string voice);
    void Wrong();

    Game6Controller Controller;
    std::vector<Color> colors; // of the drops
    Ref<Grid> gridGroup;
    Ref<Object> itemTemplate;
    Ref<Label> targetNumTxt, wishTxt;   // what the flower wants, and that it is to be found or made up
    Ref<CommonAnimationNew> TargetAnim; // the flower: how it goes, comes and wiggles
    Ref<SequenceAnimation> SeqAnim;     // light that brings its number
    Items allItems, currentSelectItems; // all places; the chosen ones, in the order of the taps
    RoutineRef routine;
    bool hasWish = false; // but no drops yet
};
