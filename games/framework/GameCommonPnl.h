#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

class GameModelBase;
class SingleGameRootNode;
namespace protocol {
enum GameMode : int;
}

// The bars over every running game: name, score, progress, clocks, and the buttons for menu, tutorial and music.
class GameCommonPnl : public Component {
public:
    void Init(int gameId, protocol::GameMode gameMode, bool failSwitch);
    void RefreshTopData();
    void ChangeScore(float diffScore); // never below 0
    void ShowRoundTip();
    bool IsRoundTipActive() const;

    void StartTimer();
    void ResetTimer();
    void PauseTimer();
    void ContinueTimer();
    float GetCurrentTime() const; // seconds of the clock that shows; 0 without one

    std::optional<float> TryGetSafeAreaYMax() const; // the free band for a board, in the world
    std::optional<float> TryGetSafeAreaYMin() const;

    GameModelBase* GameModel() const;
    Ref<SingleGameRootNode> gameRootNode;
};
