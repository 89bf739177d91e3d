#pragma once
#include "stage/Label.h"

// Covers everything while a request is under way: takes all touches at once, shows itself only when it takes longer,
// and goes by itself after 4 s.
class LoadingPnl : public Component {
public:
    FIELDS(main, describeTxt, ring)
    METHODS(OpenLoadingPnl, CloseLoading, OnButton)
    STATE(delayShow, delayClose)

    static void OpenLoadingPnl(std::string_view describe = "", float delayShowTime = 0.5f);
    static void CloseLoading();
    // A small one over the button that is being tapped, or in the middle of the screen when there is none, where it
    // takes no taps. Whoever asked for it destroys it.
    static Ref<Object> OnButton();

    void Enabled() override;

private:
    static Ref<LoadingPnl> Make(std::string_view name, Ref<Object> parent);
    Routine TurnRing();
    Ref<Object> main, ring;
    Ref<Label> describeTxt;
    RoutineRef delayShow, delayClose;
};
