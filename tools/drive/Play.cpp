#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "games/framework/SingleGameBase.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/Driver.h"
#include "stage/Input.h"
#include "stage/Touch.h"

// start_game(1, 3, 2, 17): what a tap on the start button does: level 3 of game 1, in mode 2 (free play is 1), for the
// place 17 of a plan.
static void StartGame(int game, int level, int mode, std::optional<int> place)
{
    SingleGameManager::Instance().RequestStartGame(protocol::GameMode(mode), game, level, place.value_or(-1));
}
static const Driver::Word startGame { "start_game", StartGame };

// change_page("MainPage", false, false): with the loading page before it
static void ChangePage(std::string page, bool isEnter, bool isShowContent)
{
    PageManager::openWithLoading(page, isEnter, isShowContent);
}
static const Driver::Word changePage { "change_page", ChangePage };

// open_node("SigninNode"): opened as by a button of the home page; open_node("ShareNode", true): over the current one
static Ref<Node> OpenNode(std::string name, std::optional<bool> isFloat)
{
    return isFloat.value_or(false) ? NodeManager::OpenFloatNode(name) : NodeManager::OpenNode(name);
}
static const Driver::Word openNode { "open_node", OpenNode };

// levels(7): how many there are
static const Driver::Word levels { "levels", SingleGameManager::CountLevels };

namespace {
// How the game stands that is played: playing().isOpen. None when there is no game.
struct Playing {
    FIELDS(isOpen, isTimed, forgivesAll, most, level, round, right, wrong, score, targetScore, seconds, stars)
    bool isOpen = false;      // The child can answer.
    bool isTimed = false;     // A countdown runs; what counts is the score.
    bool forgivesAll = false; // Mistakes cost no star, only the time that they take.
    int most = 3;             // stars that time alone still decides about
    int level = 0, round = 0; // from 1 on
    int right = 0, wrong = 0;
    int score = 0, targetScore = 0;
    int seconds = 0, stars = 0; // of the result, once it is there
};
}

static std::optional<Playing> WhatIsPlayed()
{
    const SingleGameManager& manager = SingleGameManager::Instance();
    const Ref<SingleGameBase> game = manager.currentGame;
    if (!game || !game->gameModel)
        return std::nullopt;
    const GameModelBase& model = *game->gameModel;
    const GameCommonConfig& level = model.gameConfig.commonConfig;
    constexpr int countless = 1'000'000;
    return Playing {
        .isOpen = game->Interactable,
        .isTimed = level.failSwitch,
        .forgivesAll = !level.failSwitch && game->GetStarCount(0, 0, countless) == 3,
        .most = level.failSwitch ? 3 : game->GetStarCount(0, model.allRightCount, 0),
        .level = game->gameLevel,
        .round = model.currentRoundIndex + 1,
        .right = model.allRightCount,
        .wrong = model.allWrongCount,
        .score = int(model.currentScore),
        .targetScore = level.targetScore,
        .seconds = int(manager.settleData.playTime),
        .stars = manager.settleData.starNum,
    };
}
static const Driver::Word playing { "playing", WhatIsPlayed };

// place_of(thing): its middle on the canvas
static const Driver::Word placeOf { "place_of",
    [](Ref<Object> thing) { return thing->ToWorld(thing->Area().Centre()).Flat(); } };
// places_to_touch(): where a finger that never looks does something on the board: the middle of each thing that takes
// it, and of each part of a large one
static std::vector<Vec2> PlacesToTouch()
{
    const Ref<SingleGameBase> game = SingleGameManager::Instance().currentGame;
    std::vector<Vec2> places;
    for (const Ref<Touch>& touch : game ? game->object->FindAllBelow<Touch>() : std::vector<Ref<Touch>>()) {
        constexpr float part = 160; // as large as what small children hit
        const Ref<Object> thing = touch->object;
        const Rect area = thing->Area();
        const int columns = std::max(1, int(area.Width() / part)), rows = std::max(1, int(area.Height() / part));
        for (int i = 0; i < columns * rows; ++i) {
            const Vec2 middle { (float(i % columns) + 0.5f) / float(columns),
                (float(i / columns) + 0.5f) / float(rows) };
            const Vec2 at = thing->ToWorld(area.At(middle)).Flat();
            if (Input::TakerAt(at, Input::Way::Drag) == thing)
                places.push_back(at);
        }
    }
    return places;
}
static const Driver::Word placesToTouch { "places_to_touch", PlacesToTouch };

// leads_out({120, 800}): whether a tap there meets a button beside the game
static bool LeadsOut(Vec2 at)
{
    const Ref<SingleGameBase> game = SingleGameManager::Instance().currentGame;
    const Ref<Object> taker = Input::TakerAt(at, Input::Way::Tap);
    for (Ref<Object> above = taker; above; above = above->Parent())
        if (game && above.Get() == game->object)
            return false;
    return bool(taker);
}
static const Driver::Word leadsOut { "leads_out", LeadsOut };
