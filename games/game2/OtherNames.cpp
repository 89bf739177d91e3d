#include "for-modules/OtherNames.h"
#include "games/game2/Game2Node.h"
#include "games/game2/Game2Teaching.h"
#include "widgets/UiEventListener.h"

// Whether the one in the centre lives on the left, or does not
static bool IsLeft(const Game2Controller& board, bool isRight) { return isRight == (board.Home() == Game2Side::Left); }

OTHER_NAMES(Game2Node) = {
    { "Game2Node.Check", // whether the one in the centre lives on the left, or on the right
        [](Ref<Game2Node> game, bool isLeft) { return (game->controller.Home() == Game2Side::Left) == isLeft; } },
    { "Game2Node.CheckIsInTargetGroupItems", // its twin in this house, or none
        [](Ref<Game2Node> game, Game2Side side) {
            return side == game->controller.Home() ? game->members.at(size_t(game->controller.Centre())) : nullptr;
        } },
    // The one in the centre is sent home, to the wrong house, or home if there is a twin.
    { "Game2Node.Right", [](Ref<Game2Node> game) { game->Operation(IsLeft(game->controller, true)); } },
    { "Game2Node.Wrong", [](Ref<Game2Node> game) { game->Operation(IsLeft(game->controller, false)); } },
    { "Game2Node.RightOrWrongAction",
        [](Ref<Game2Node> game, Ref<Object> twin) { game->Operation(IsLeft(game->controller, bool(twin))); } },
    { "Game2Node.CreateNewItem", // Another one looks for its home.
        [](Ref<Game2Node> game) {
            if (!game->Interactable)
                return;
            game->card->SetActive(false);
            game->controller.NewCentre();
            game->ShowCentre();
        } },
    { "Game2Node.StartTimer", // From here on neighbours swap after so many seconds, each time so much sooner.
        [](Ref<Game2Node> game, int interval, int reduction) {
            if (interval < 0)
                return;
            game->Stop(game->swapping);
            if (!game->swapSign->IsActive()) { // Otherwise there is room for it.
                game->BuildHouses(true);
                game->FitMembers();
            }
            game->swapping = game->Start(game->SwapNeighbours(interval, reduction));
        } },
    { "Game2Node.GetCurrentRoundAllItem", // who lives in both houses
        [](Ref<Game2Node> game) {
            std::vector<int> all = game->controller.LivingIn(Game2Side::Left);
            const std::vector<int>& right = game->controller.LivingIn(Game2Side::Right);
            all.insert(all.end(), right.begin(), right.end());
            return all;
        } },
};

static void Tap(Ref<Object> arrow) { UiEventListener::Get(arrow)->onClick(arrow); }
OTHER_NAMES(Game2Step3) = {
    { "Game2Step3.OnCorrectClick", [](Ref<Game2Step3> step) { Tap(step->correctSceneObject); } },
    { "Game2Step3.OnIncorrectClick", [](Ref<Game2Step3> step) { Tap(step->incorrectSceneObject); } },
};
