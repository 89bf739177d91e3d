#include "for-modules/OtherNames.h"
#include "games/game27/Game27Board.h"

OTHER_NAMES(Game27Board) = {
    { "Game27Board.PauseAllAnim", [](Ref<Game27Board> board) { board->isMove = false; } },
    { "Game27Board.ContinueAllAnim", [](Ref<Game27Board> board) { board->isMove = true; } },
    { "Game27Board.StartAnim", [](Ref<Game27Board> board) { board->isMove = true; } },
    { "Game27Board.IsFinishRobot", [](Ref<Game27Board> board) { return board->controller.IsWhole(); } },
    { "Game27Board.HideSelectTexture", // The robot whose turn it is has this part now.
        [](Ref<Game27Board> board, Ref<Object> part) {
            const Ref<RobotItem> robot = board->CurrentRobot();
            const auto home =
                std::ranges::find_if(robot->RawImages, [&](const auto& one) { return one->object == part.Get(); });
            if (home == robot->RawImages.end() || !board->controller.Give(int(home - robot->RawImages.begin())))
                return;
            for (int column = 0; column < std::ssize(board->columns); ++column)
                board->ShowColumn(column); // It may have been on its way.
            board->HideRawImg(robot, part);
            board->FinishRobot();
        } },
};
