/*
 * Gives modules further names for the board: three only set isMove, which governs both belts and
 * taps, and HideSelectTexture makes a part visible in the current robot, which must exist.
 */
#include "for-modules/OtherNames.h"
#include "games/game27/Game27Board.h"

OTHER_NAMES(Game27Board) = {
    { "Game27Board.PauseAllAnim", [](Ref<Game27Board> board) { board->isMove = false; } },
    { "Game27Board.ContinueAllAnim", [](Ref<Game27Board> board) { board->isMove = true; } },
    { "Game27Board.StartAnim", [](Ref<Game27Board> board) { board->isMove = true; } },
    { "Game27Board.IsFinishRobot", [](Ref<Game27Board> board) { return board->controller.IsWhole(); } },
    { "Game27Board.HideSelectTexture", // The robot whose turn it is has this part now.
        [](Ref<Game27Board> board, Ref<Object> part) { board->HideRawImg(board->CurrentRobot(), part); } },
};
