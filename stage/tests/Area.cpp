#include "stage/Area.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

TEST(Area, BeginsOnceStaysAndEnds)
{
    std::string told;
    const auto make = [&told](const char* name, Vec2 at) {
        const Ref<Object> object = Object::New(name, Scene::Root());
        object->SetAt(at);
        const Ref<Area> area = object->Add<Area>();
        const auto note = [&](Event<Ref<Area>>& event, const char* sign) {
            event.Add(
                &*area, [&told, name, sign](Ref<Area> other) { told += name + (sign + other->object->name) + " "; });
        };
        note(area->onBegin, "+");
        note(area->onStay, "=");
        note(area->onEnd, "-");
        return object;
    };
    const auto step = [&told] {
        Scene::Frame(0.02);
        return std::exchange(told, {});
    };
    const Ref<Object> a = make("A", { 0, 0 }), b = make("B", { 100, 0 });
    EXPECT_EQ(step(), ""); // They only share an edge.
    b->SetAt({ 95, 0 });
    EXPECT_EQ(step(), "A+B B+A ");
    EXPECT_EQ(step(), "A=B B=A ");
    a->SetAngle(45); // its corner reaches further, its side less
    b->SetAt({ 0, 115 });
    EXPECT_EQ(step(), "A=B B=A ");
    b->SetAt({ 115, 115 });
    EXPECT_EQ(step(), "A-B B-A ");
    b->SetAt({ 0, 0 });
    step();
    b->SetActive(false); // The one that stays hears of it.
    EXPECT_EQ(told, "A-B ");
    a->Find<Area>()->onBegin.Add(&*a, [&](Ref<Area> other) { other->object->Destroy(); });
    b->SetActive(true);
    told.clear();
    EXPECT_EQ(step(), "A+B A-B ");
    Scene::EndRun();
}
