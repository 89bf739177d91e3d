/*
 * Lists further names for calls on Game14Node and Game14Car, each with a function that leads to
 * what these classes do now. Most pass straight on to the game, its road or a car. Others
 * translate first: a car or a road object into its index, or a lane type into the car's own lane
 * number.
 */
#include "for-modules/OtherNames.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/game14/Game14Node.h"
#include "utils/Linq.h"

// One more than the car's own lane, which is 0 or 1: a car in lane 1 is Right, 2. Default stands
// for no lane.
enum class Game14CarLaneType { Default, Left, Right };

static void CheckLane(Game14CarLaneType lane)
{
    // Must be asked before one is taken off, since Default would become lane -1. Numbers outside
    // the enum are turned away as well.
    if (lane != Game14CarLaneType::Left && lane != Game14CarLaneType::Right)
        throw std::out_of_range("a lane is Left (1) or Right (2)");
}
static Game14CarLaneType LaneOf(Ref<Game14Car> car) { return Game14CarLaneType(car->lane + 1); }

OTHER_NAMES(Game14Node) = {
    { "Game14Node.CreateItemsInARow", // far ahead on the road, as long as it goes on
        [](Ref<Game14Node> game) {
            // Outside of play no row is drawn from the rules either, so their sequence does not
            // advance unseen. HasRoom is not asked here; that is up to the caller.
            if (game->isDriving && game->gameRoot->curGameState == SingleGameStatu::GamePlaying)
                game->road->Bring(game->Controller.NextRow());
        } },
    { "Game14Node.OnItemEnterCar",
        [](Ref<Game14Node> game, Ref<Game14Item> item, Ref<Game14Car> car) {
            game->OnItemEnterCar(item, Linq::IndexOf(game->road->cars, car));
        } },
    { "Game14Node.OnTwoLaneClick", // on this road
        [](Ref<Game14Node> game, Ref<Object> road) {
            // Finds the index by the road object. One that belongs to no car does nothing.
            for (int i = 0; i < std::ssize(game->road->cars); ++i)
                if (game->road->cars[size_t(i)]->road == road)
                    game->OnTwoLaneClick(i);
        } },
    { "Game14Node.PlaySceneEnterAnimation", // The cars drive in.
        [](Ref<Game14Node> game, Then then) { game->PlaySceneAnimation(true, false, then); } },
    { "Game14Node.PlayColorBar", // Confetti falls, each time anew.
        [](Ref<Game14Node> game) {
            game->color_newBar->SetActive(false);
            game->color_newBar->SetActive(true);
        } },
    { "Game14Node.ClearAllColorBar", [](Ref<Game14Node> game) { game->color_newBar->SetActive(false); } },
    { "Game14Car.SwitchLaneImmediately", [](Ref<Game14Car> car) { car->Take(1 - car->lane); } },
    { "Game14Car.LaneType", // tells where it drives, or takes it there: at once,
        [](Ref<Game14Car> car, std::optional<Game14CarLaneType> lane) {
            // Without a value the car stays where it is. Left takes it to lane 0, and the answer,
            // read afterwards, is Left.
            if (lane) {
                CheckLane(*lane);
                car->Take(int(*lane) - 1);
            }
            return LaneOf(car);
        } },
    { "Game14Car.GradientLaneType", // or as one drives
        [](Ref<Game14Car> car, Game14CarLaneType lane) {
            // Default is let through quietly here, while LaneType throws for it.
            if (lane == LaneOf(car) || lane == Game14CarLaneType::Default)
                return;
            CheckLane(lane);
            // With two lanes, a valid one that is not the car's own must be the other, so a plain
            // switch leads there.
            car->SwitchLane();
        } },
    { "Game14Node.PlayFiniashFunc", // The banner at the end comes, or is gone.
        [](Ref<Game14Node> game, bool isShown) {
            if (isShown)
                return game->PlayFiniashFunc();
            // Hiding also sets the time back, so the next banner does not begin with an old one.
            game->finishTimeText->SetText("0:00");
            game->color_newBar->SetActive(false);
            game->finishObj->SetActive(false);
        } },
};
