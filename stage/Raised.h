#pragma once
#include "stage/Component.h"
#include <span>

// Lifts its object, with all that lies below it, above everything else and out of every mask; its place in the tree
// stays. Of two the one with the higher order lies above.
class Raised : public Component {
public:
    FIELDS(order)
    int order = 0;

    void Enabled() override;
    void Disabled() override;
    void Changed() override;

    static bool Is(const Object& object);
    static std::span<Raised* const> All() { return all; } // that are shown, from the lowest to the highest

private:
    static inline std::vector<Raised*> all;
};
