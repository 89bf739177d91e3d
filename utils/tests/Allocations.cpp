#include "stage/Painter.h"
#include "stage/Scene.h"
#include "utils/Loom.h"
#include "utils/RectTransformExtension.h"
#include "utils/RoundedRectangle.h"
#include "utils/ScrollLayoutGroup.h"
#include "utils/Timer.h"
#include <cstdlib>
#include <gtest/gtest.h>
#include <new>

static int allocations = 0;
[[gnu::noinline]] void* operator new(std::size_t size)
{
    ++allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept { return operator new(size); }
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

TEST(Allocations, NoneInAnOrdinaryFrame)
{
    const Ref<Object> drifting = Object::New("Drifting", Scene::Root()), still = Object::New("Still", Scene::Root());
    const auto timer = still->Add<Orix::EngineCoreModule::Timer>();
    timer->SetTo(1);
    timer->loopTime = -1;
    timer->timing = true;
    Loom::Initialize();
    const Ref<Object> row = Object::New("Row", Scene::Root());
    row->Add<Orix::EngineCoreModule::UI::ScrollLayoutGroup>();
    Object::New("Plate", row)->Add<Orix::EngineCoreModule::UI::RoundedRectangle>();

    for (int frame = 0; frame < 100; ++frame) {
        if (frame == 10) { // Until here lists may grow.
            EXPECT_GT(allocations, 0);
            allocations = 0;
        }
        drifting->SetAt({ float(frame), 0 });
        Scene::Frame(0.02);
        Painter::Update(); // as if someone saw it
        Extensions::Transformation::RectTransformExtension::OverLaps(drifting, still);
    }
    EXPECT_EQ(allocations, 0);
    Scene::EndRun();
}
