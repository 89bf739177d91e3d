#pragma once
#include "stage/Label.h"

// Covers everything while a request is under way: takes all touches at once, shows itself only when it takes longer,
// and goes by itself after 10 s.
class LoadingPnl : public Component {
public:
    FIELDS(main, describeTxt)

    static void OpenLoadingPnl(std::string_view describe = "", float delayShowTime = 0.5f);
    static void CloseLoading();

private:
    static Ref<LoadingPnl> Make();
    Ref<Object> main;
    Ref<Label> describeTxt;
    RoutineRef delayShow, delayClose;
};
