#include "for-modules/OtherNames.h"
#include "games/game27/Game27Board.h"

static const HotModule::Word names[] = {
    { "Game27Board.PauseAllAnim", [](Ref<Game27Board> board) { board->isMove = false; } },
    { "Game27Board.ContinueAllAnim", [](Ref<Game27Board> board) { board->isMove = true; } },
    { "Game27Board.StartAnim", [](Ref<Game27Board> board) { board->isMove = true; } },
    { "Game27Board.IsFinishRobot", [](Ref<Game27Board> board) { return board->controller.IsWhole(); } },
};
