#pragma once
#include "stage/Object.h"

// The waves beside a small loudspeaker: while something is heard, its children appear one after the other, again and
// again. Afterwards they are as they were.
class AudioAnim : public Component {
public:
    FIELDS(dirTime)
    METHODS(Play, Stop)
    STATE(imgs, showing)

    void Play();
    void Stop();

private:
    Routine Show();
    void HideAll();

    float dirTime = 0.1f;                           // from one to the next
    std::vector<std::pair<Ref<Object>, bool>> imgs; // and whether it was shown at first
    RoutineRef showing;
};
