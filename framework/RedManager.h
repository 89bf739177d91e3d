#pragma once
#include "stage/Object.h"

// What may be new behind a button
enum class RedType { MyPanl_TrackReport };
CHOICES(RedType, MyPanl_TrackReport)

// Shows a dot as long as something of its types is new:  RedItem Go_RedDot=Report/Dot redTypes=MyPanl_TrackReport
class RedItem : public Component {
public:
    FIELDS(Go_RedDot, redTypes)
    METHODS(SetData)
    void Started() override;
    void SetData(bool show);

    Ref<Object> Go_RedDot;
    std::vector<RedType> redTypes;
};

// Remembers what is new, also when the app is started again.
namespace RedManager {
void SetRed(RedType type, bool isShow);
bool Check(RedType type);
void NotifyAll(RedType type);                                      // shows it on all dots
void RegisterRedDot(std::vector<RedType> types, Ref<RedItem> dot); // shows these, too, from now on
void UnRegisterRedDot(Ref<RedItem> dot);                           // stays as it is
void GetRedAll();
}
