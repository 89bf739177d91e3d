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

TEST(Area, FollowsTheShapeOfItsPicture)
{
    const auto make = [](Vec2 size) {
        const Ref<Object> object = Object::New("Piece", Scene::Root());
        object->SetSize(size);
        return object->Add<Area>();
    };
    const Ref<Area> wedge = make({ 100, 100 }), ball = make({ 20, 20 });
    wedge->corners = { { -50, -50 }, { 50, -50 }, { -50, 50 }, { -50, -50 } }; // closed, as drawings end
    const struct {
        Vec3 turned;
        Vec2 scale, at;
        bool touches;
    } cases[] = {
        { {}, { 1, 1 }, { -30, -30 }, true }, { {}, { 1, 1 }, { 30, 30 }, false },
        { { 0, 180, 0 }, { 1, 1 }, { 30, -30 }, true }, // seen from behind
        { { 0, 180, 0 }, { 1, 1 }, { -30, 30 }, false }, { {}, { 2, 2 }, { 30, -30 }, true },
        { {}, { 0, 0 }, {}, false }, // shrunk to nothing
    };
    for (const auto& [turned, scale, at, touches] : cases) {
        wedge->object->SetAngles(turned);
        wedge->object->SetScale({ scale.x, scale.y, 1 });
        ball->object->SetAt(at);
        EXPECT_EQ(wedge->Touches(*ball), touches) << at.x << ", " << at.y;
        EXPECT_EQ(ball->Touches(*wedge), touches) << at.x << ", " << at.y;
    }
    Scene::EndRun();
}
