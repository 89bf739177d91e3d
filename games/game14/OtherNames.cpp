#include "for-modules/OtherNames.h"
#include "games/game14/Game14Node.h"

OTHER_NAMES(Game14Node) = {
    { "Game14Node.CreateItemsInARow", // far ahead on the road
        [](Ref<Game14Node> game) { game->road->Bring(game->Controller.NextRow()); } },
    { "Game14Node.PlaySceneEnterAnimation", // The cars drive in.
        [](Ref<Game14Node> game, Then then) { game->PlaySceneAnimation(true, false, then); } },
    { "Game14Node.PlayColorBar", [](Ref<Game14Node> game) { game->color_newBar->SetActive(true); } },
    { "Game14Node.ClearAllColorBar", [](Ref<Game14Node> game) { game->color_newBar->SetActive(false); } },
    { "Game14Car.SwitchLaneImmediately", [](Ref<Game14Car> car) { car->Take(1 - car->lane); } },
    { "Game14Car.LaneType", [](Ref<Game14Car> car, int lane) { car->Take(lane); } }, // at once,
    { "Game14Car.GradientLaneType",                                                  // or as one drives
        [](Ref<Game14Car> car, int lane) {
            if (lane != car->lane)
                car->SwitchLane();
        } },
};
