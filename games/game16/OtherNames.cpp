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

static const HotModule::Word names[] = {
    { "Game16Pass.GetControls", GetControls }, // all cells of this kind, row by row
    { "Game16Pass.EnableTarget",               // All flowers wake,
        [](Ref<Game16Pass> pass) {
            for (const Ref<DSContrl>& flower : GetControls(pass, Kind::Target))
                flower->ShowTarget();
        } },
    { "Game16Pass.DisableTarget", // and sleep again.
        [](Ref<Game16Pass> pass) {
            for (const Ref<DSContrl>& flower : GetControls(pass, Kind::Target))
                flower->TargetSelecteNormal();
        } },
    { "Game16Pass.ShowEjectionAnswer", [](Ref<Game16Pass> pass) { pass->ShowEjection(true); } },
    { "Game16Pass.GetEjectionDir", // where the ball goes on that meets the bar of this cell
        [](Ref<Game16Pass> pass, int cell, Game16Direction incoming) {
            return Game16DirectionExtension::BounceOut(pass->Garden().cells.at(size_t(cell)).bar, incoming);
        } },
    { "DSContrl.OnSelectTarget", // as a tap on a flower that is awake
        [](Ref<DSContrl> flower) {
            const Ref<Game16Pass> pass = flower->object->FindAbove<Game16Pass>();
            if (flower->isAwake)
                pass->onSelectTarget(int(std::ranges::find(pass->Controls, flower) - pass->Controls.begin()));
        } },
};

static Ref<Game16Node> NodeOf(Ref<Game16Pass> pass) { return pass->object->FindAbove<Game16Node>(); }

OTHER_NAMES(Game16Node) = {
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
    { "Game16Controller.ValidString", // the tiles from a port on through the board, or from a tile on up to a bar
        [](Ref<Game16Controller> board, Ref<Component> from, Game16Direction towards, bool setMetToPath) {
            const Ref<Game16Port> port = from->Find<Game16Port>();
            return port ? board->ValidString(port, setMetToPath)
                        : board->ValidString(from->Find<Game16Tile>(), towards, setMetToPath);
        } },
};
