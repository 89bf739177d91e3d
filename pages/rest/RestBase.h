#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

class RestRootNode;

// A scene of the rest room, named after its kind and number: MEDITATION1
class RestBase : public Component {
public:
    FIELDS(restType, id, restChildId, btnBack, gameTop, moveDownObjects)
    METHODS(Init, Close, CloseLists)

    virtual void Init(int restType, int id, int restChildId);
    virtual void Close() { }
    virtual bool CloseLists() { return false; } // whether one was open

    Ref<RestRootNode> restRootNode;
    int restType = 0, id = 0;
    int restChildId = 0; // what plays; the scene changes it as the child does
    Ref<Object> btnBack, gameTop;
    std::vector<Ref<Object>> moveDownObjects; // below a camera in the screen
};
