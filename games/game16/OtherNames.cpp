#include "for-modules/OtherNames.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/game16/Game16Controller.h"
#include "games/game16/Game16Node.h"

using Kind = Game16Garden::Type;

static std::vector<Ref<DSContrl>> GetControls(Ref<Game16Pass> pass, Kind type)
{
    std::vector<Ref<DSContrl>> found;
    for (size_t i = 0; i < pass->Controls.size(); ++i)
        if (pass->Garden().cells.at(i).type == type)
            found.push_back(pass->Controls[i]);
    return found;
}

// As modules number them
enum class Game16Kind { None, Disable, Route, Nav, Ejection, Target, ShootPoint };
enum class Game16Way { None, Up, Down, Left, Right };

static Game16Direction DirectionOf(Game16Way way)
{
    using enum Game16Direction;
    constexpr std::array directions { Up, Down, Left, Right };
    return directions.at(size_t(way) - 1);
}

static const HotModule::Word names[] = {
    { "Game16Pass.GetControls", // all cells of this kind, row by row; none is disabled
        [](Ref<Game16Pass> pass, Game16Kind kind) {
            constexpr std::array kinds { Kind::None, Kind::None, Kind::Route, Kind::Nav, Kind::Ejection, Kind::Target,
                Kind::ShootPoint };
            return kind == Game16Kind::Disable ? std::vector<Ref<DSContrl>>()
                                               : GetControls(pass, kinds.at(size_t(kind)));
        } },
    { "Game16Pass.EnableTarget", // All flowers wake,
        [](Ref<Game16Pass> pass) {
            for (const Ref<DSContrl>& flower : GetControls(pass, Kind::Target))
                flower->ShowTarget();
        } },
    { "Game16Pass.DisableTarget", // and sleep again, but for the chosen one.
        [](Ref<Game16Pass> pass) {
            for (const Ref<DSContrl>& flower : GetControls(pass, Kind::Target))
                if (flower->isAwake)
                    flower->TargetSelecteNormal();
        } },
    { "Game16Pass.ShowEjectionAnswer", [](Ref<Game16Pass> pass) { pass->ShowEjection(true); } },
    { "Game16Pass.GetEjectionDir", // where the ball goes on from this cell, with a bar or without
        [](Ref<Game16Pass> pass, int cell, Game16Way way) -> std::string {
            const Game16Garden::Cell& met = pass->Garden().cells.at(size_t(cell));
            if (way == Game16Way::None)
                return "None";
            Game16Direction direction = DirectionOf(way);
            if (met.type == Kind::Ejection)
                direction = Game16DirectionExtension::BounceOut(met.bar, direction);
            return std::string(Value<Game16Direction>::names[int(direction)]);
        } },
    { "Game16Pass.FindTarget", // the flower that a ball gets to which flies on from this cell; there may be none
        [](Ref<Game16Pass> pass, int cell, Game16Way way) -> Ref<DSContrl> {
            const int flower = pass->Garden().FindTarget(cell, DirectionOf(way));
            return flower == Game16Garden::none ? nullptr : pass->Controls.at(size_t(flower));
        } },
    { "Game16Pass.VictoryDisplay", // from the flower into which the ball flies
        [](Ref<Game16Pass> pass) { pass->Celebrate(pass->Garden().TargetGrid); } },
    { "Game16DirectionExtension.Reversed",
        [](Game16Direction direction) { return Game16DirectionExtension::Reversed(direction); } },
    { "Game16DirectionExtension.Reversed",
        [](Game16EjectorDirection direction) { return Game16DirectionExtension::Reversed(direction); } },
    { "DSContrl.OnSelectTarget", // as a tap on a flower that is awake
        [](Ref<DSContrl> flower) {
            const Ref<Game16Pass> pass = flower->object->FindAbove<Game16Pass>();
            if (flower->isAwake)
                pass->onSelectTarget(int(std::ranges::find(pass->Controls, flower) - pass->Controls.begin()));
        } },
};

static Ref<Game16Node> NodeOf(Ref<Game16Pass> pass) { return pass->object->FindAbove<Game16Node>(); }

OTHER_NAMES(Game16Node) = {
    { "Game16Pass.GameLoadRound", [](Ref<Game16Pass> pass) { NodeOf(pass)->NewGarden(); } },
    { "Game16Pass.GenRoute", // The ball has another start and way in the same garden.
        [](Ref<Game16Pass> pass, int ejectionTimes, int jammingEjection) {
            Game16Garden garden = pass->Garden();
            garden.GenRoute(ejectionTimes, jammingEjection);
            pass->Show(NodeOf(pass)->Round().mapConfigId, garden);
        } },
    { "Game16Pass.GenJmming",
        [](Ref<Game16Pass> pass, int count) {
            Game16Garden garden = pass->Garden();
            garden.GenJamming(count);
            pass->Show(NodeOf(pass)->Round().mapConfigId, garden);
        } },
    { "Game16Pass.ShowEjection", // as a round begins: the bars come, hide if they do, and the flowers wake
        [](Ref<Game16Pass> pass) {
            const Ref<Game16Node> game = NodeOf(pass);
            game->Stop(game->playing);
            game->playing = game->Start(game->ShowEjection());
        } },
    { "Game16Pass.OnShowEjectionEnd", // The flowers of the round wake, and can be tapped.
        [](Ref<Game16Pass> pass) {
            const Ref<Game16Node> game = NodeOf(pass);
            pass->OnShowEjectionEnd(pass->Garden().Awake(game->Round().exits));
            game->Interactable = true;
        } },
    { "Game16Pass.HelpResponse", [](Ref<Game16Pass> pass) { NodeOf(pass)->HelpResponse(); } },
    { "Game16Pass.PlayEnterAnimation",
        [](Ref<Game16Pass> pass, Then then) {
            const Ref<Game16Node> game = NodeOf(pass);
            game->Start(game->Enter(then));
        } },
    { "Game16Pass.PlayExitAnimation",
        [](Ref<Game16Pass> pass, bool isSuccess, Then then) {
            NodeOf(pass)->PlaySceneAnimation(false, isSuccess, then);
        } },
    { "Game16Pass.RefreshOnWrong", // Another garden comes, in the same round.
        [](Ref<Game16Pass> pass) {
            const Ref<Game16Node> game = NodeOf(pass);
            if (game->gameRoot->curGameState != SingleGameStatu::GamePlaying)
                return;
            game->Interactable = false;
            game->Stop(game->playing);
            game->playing = game->Start(game->RefreshOnWrong());
        } },
};
OTHER_NAMES(Game16Controller) = {
    { "Game16Controller.ValidString", // the tiles from a port on through the board,
        [](Ref<Game16Controller> board, Ref<Game16Port> from, bool setMetToPath) {
            return board->ValidString(from, setMetToPath);
        } },
    { "Game16Controller.ValidString", // or from a tile on up to a bar
        [](Ref<Game16Controller> board, Ref<Game16Tile> from, Game16Direction towards, bool setMetToPath) {
            return board->ValidString(from, towards, setMetToPath);
        } },
};
