#pragma once
#include "tools/packer/Pack.h"
#include <functional>
#include <memory>

namespace packer {
// For work: packs again whenever something is edited, so that the running app can show it at once.
class Watch {
public:
    using Heard = std::function<void(const Packed& packed)>; // called on a thread of its own

    explicit Watch(PackOptions options, Heard onChange);

    // In the running app: what is edited changes on the screen. None where the sources are not at hand.
    static std::unique_ptr<Watch> ShowChanges();

private:
    std::jthread thread;
};
}
