#pragma once
#include "stage/Component.h"

class InputField;

// What a finger is offered that rests on a field: the parts of its template named Cut, Copy and Paste, as far as there
// is something to cut, copy or paste. It goes with the next tap.
class ClipboardBar : public Component {
public:
    static Ref<ClipboardBar> Open(Ref<InputField> field, Vec2 canvas); // above that point
    bool Covers(Vec2 canvas) const;
    void Update() override;

private:
    Ref<InputField> field;
};
