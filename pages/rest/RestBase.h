#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"
#include <optional>

class Json;
class RestRootNode;

// A scene of the rest room, named after its kind and number: MEDITATION1
class RestBase : public Component {
public:
    FIELDS(restType, id, restChildId, btnBack, gameTop, crash, moveDownObjects)
    METHODS(Init, Close, CloseLists, GetJsonData, IsSkipBegin)
    STATE(restRootNode)

    virtual void Init(int restType, int id, int restChildId);
    virtual void Close();
    virtual bool CloseLists();  // whether one was open
    virtual void Hold(bool) { } // What plays waits while the child is asked something.

    // ---- For the scenes of modules ----
    // Of its own folder, Rest/MEDITATION/MEDITATION1, or of the room's
    std::optional<Json> GetJsonData(const std::string& table) const;
    bool IsSkipBegin() const; // The child wants no spoken beginning.

    Ref<RestRootNode> restRootNode;
    int restType = 0, id = 0;
    int restChildId = 0; // what plays; the scene changes it as the child does
    Ref<Object> btnBack, gameTop;
    Ref<Object> crash;                        // shows that the track is on its way
    std::vector<Ref<Object>> moveDownObjects; // below a camera in the screen
};
