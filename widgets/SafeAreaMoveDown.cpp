/*
 * Lowers objects by the part of the top inset that their margin does not cover. MoveDownUI starts
 * a routine on a shared SafeAreaMover, which asks the topInset hook over several frames and moves
 * the objects once. The first inset above 0 is kept in lastTopInset and serves later calls.
 * Without a hook nothing is started.
 */
#include "widgets/SafeAreaMoveDown.h"
#include "stage/Driver.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Script.h"
#include "stage/TheOnly.h"
#include "utils/LogUtils.h"
#include <fmt/format.h>

static PerRun<float> lastTopInset { 0.f };

static void SetNotch(float height)
{
    // A height of 0 leaves the hook empty, so MoveDownUI returns at once.
    SafeAreaMoveDown::topInset = nullptr;
    if (height > 0)
        SafeAreaMoveDown::topInset = [height] { return height; };
}
static const Driver::Setting notch { "notch", 0.f, SetNotch };

namespace {
class SafeAreaMover : public Component {
public:
    Routine Move(std::vector<Ref<Object>> rectangles, float margin)
    {
        constexpr int tries = 5;
        for (int i = 0; i < tries; ++i) {
            // Waits one frame before the first try and three before each other, 13 at most for the
            // five tries.
            for (int frame = 0; frame < (i ? 3 : 1); ++frame)
                WAIT(NextFrame());
            if (*lastTopInset == 0)
                lastTopInset = std::max(0.f, SafeAreaMoveDown::topInset());
            if (rectangles.empty() || margin >= *lastTopInset)
                continue;
            // With an inset of 44 and a margin of 10, each object goes down by 34. One may have
            // been destroyed during the waits.
            for (const Ref<Object>& rectangle : rectangles)
                if (rectangle)
                    Lower(*rectangle, *lastTopInset - margin);
            co_return;
        }
    }

private:
    static void Lower(Object& rectangle, float by)
    {
        // With both anchors at one height the object moves as a whole. A stretched one only has
        // its upper edge lowered, so its lower edge stays in place.
        if (std::abs(rectangle.AnchorMin().y - rectangle.AnchorMax().y) < 0.0001f) {
            rectangle.SetAt(rectangle.At() - Vec2 { 0, by });
            return LogUtils::Log(fmt::format("anchoredPosition:{}", rectangle.At().y));
        }
        rectangle.SetEdges(rectangle.EdgeMin(), rectangle.EdgeMax() - Vec2 { 0, by });
        LogUtils::Log(fmt::format("min:{}", rectangle.EdgeMin().y));
        LogUtils::Log(fmt::format("max:{}", rectangle.EdgeMax().y));
    }
};
}
COMPONENT(SafeAreaMover, Component)

void SafeAreaMoveDown::MoveDownUI(std::vector<Ref<Object>> rectangles, float margin)
{
    if (rectangles.empty() || !topInset)
        return;
    const Ref<SafeAreaMover> mover = TheOnly<SafeAreaMover>(); // outlives the screens
    mover->Start(mover->Move(std::move(rectangles), margin));
}

CALLS(SafeAreaMoveDown::MoveDownUI)
