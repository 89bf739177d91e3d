#include "for-modules/OtherNames.h"
#include "games/game16/Game16Pass.h"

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
};
