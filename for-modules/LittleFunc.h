#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// A small panel that may need the network.
class LittleFuncBase : public Component {
public:
    METHODS(IntoOnline, IntoOutLine, ExitOnline, ExitOutLine)

    virtual void IntoOnline();
    virtual void IntoOutLine();
    virtual void ExitOnline();
    virtual void ExitOutLine();
};

class LittleFuncManager : public Component {
public:
    METHODS(Instance)
    STATE(offlineBaseHistory)

    static Ref<LittleFuncManager> Instance();
    std::vector<Ref<LittleFuncBase>> offlineBaseHistory;
};
