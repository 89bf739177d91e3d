/*
 * Checks widgets by what they produce: the area and colors of their drawn meshes, the object that
 * a tap would reach, and the calls of a timer. Meshes are drawn directly into a local Mesh,
 * without a frame, while tapping and timing work on the live scene. The fixture ends the scene's
 * run after each test, so nothing is carried into the next.
 */
#include "stage/Input.h"
#include "stage/Scene.h"
#include "widgets/GradientColor.h"
#include "widgets/HollowOutMask.h"
#include "widgets/ShapedImages.h"
#include "widgets/UiExtend.h"
#include <gtest/gtest.h>

struct Shapes : testing::Test {
    ~Shapes() override { Scene::EndRun(); }

    template <class T> Ref<T> Add(Vec2 size)
    {
        const Ref<Object> object = Object::New("Shape", Scene::Root());
        object->SetSize(size);
        return object->Add<T>();
    }
    static Mesh Drawn(Ref<Graphic> graphic)
    {
        Mesh mesh;
        graphic->Draw(mesh);
        return mesh;
    }
    // What is covered once, without the soft edge
    static float AreaOf(const Mesh& mesh)
    {
        float area = 0;
        // Three corners in a row make a triangle, whose area is half the cross product of two
        // sides. The absolute value makes the winding irrelevant, but overlapping triangles count
        // twice.
        for (size_t i = 0; i < mesh.corners.size(); i += 3) {
            const Vertex &a = mesh.points[mesh.corners[i]], &b = mesh.points[mesh.corners[i + 1]],
                         &c = mesh.points[mesh.corners[i + 2]];
            const Vec2 ab = b.at - a.at, ac = c.at - a.at;
            // A packed color of 0 marks the outer rim of a soft edge, so a triangle that touches
            // it is left out.
            if (a.color && b.color && c.color)
                area += std::abs(ab.x * ac.y - ab.y * ac.x) / 2;
        }
        return area;
    }
};

TEST_F(Shapes, CoverWhatTheyShould)
{
    constexpr float pi = 3.14159f;
    const Ref<CircleImage> circle = Add<CircleImage>({ 200, 100 });
    // The shorter side sets the radius: 100 / 2 = 50.
    EXPECT_NEAR(AreaOf(Drawn(circle)), pi * 50 * 50, 50);
    circle->fillPercent = 0.5f;
    // Half a fill covers 19 parts of 40, about 3731. An exact half, 3927, would fail.
    EXPECT_NEAR(AreaOf(Drawn(circle)), pi * 50 * 50 * 19 / 40, 30);

    const Ref<RoundRectangleImage> card = Add<RoundRectangleImage>({ 200, 100 });
    card->roundRectangleRadius = 20;
    // Each corner loses a square of 20 less a quarter circle, about 343 for all four.
    EXPECT_NEAR(AreaOf(Drawn(card)), 200 * 100 - (4 - pi) * 20 * 20, 10);
    card->roundRectangleRadius = 500; // more than there is room for
    // The radius stops at 50, which leaves a square of 100 between two half circles.
    EXPECT_NEAR(AreaOf(Drawn(card)), 100 * 100 + pi * 50 * 50, 50);

    const Ref<CustomImage> chart = Add<CustomImage>({ 200, 100 });
    EXPECT_EQ(AreaOf(Drawn(chart)), 200 * 100);
    // Points are fractions of the size, measured from the center, so this diamond has diagonals of
    // 200 and 100.
    chart->allPoints = { { 0.5f, 0 }, { 0, 0.5f }, { -0.5f, 0 }, { 0, -0.5f } };
    EXPECT_EQ(AreaOf(Drawn(chart)), 200 * 100 / 2);

    const Ref<UiExtend::Ring> ring = Add<UiExtend::Ring>({ 100, 100 });
    ring->SetInnerCircleDiameter(0.5f);
    EXPECT_NEAR(AreaOf(Drawn(ring)), pi * (50 * 50 - 25 * 25), 10);
    ring->SetNormalized(false);
    // Switching converts the value: 0.5 of a width of 100 becomes 50 units.
    EXPECT_EQ(ring->InnerCircleDiameter(), 50);

    const Ref<HollowOutMask> mask = Add<HollowOutMask>({ 1000, 1000 });
    const Ref<Object> target = Object::New("Target", Scene::Root());
    target->SetSize({ 100, 60 });
    EXPECT_EQ(AreaOf(Drawn(mask)), 1000 * 1000);
    mask->SetTarget(target);
    // The hole is 10 wider than the target on every side: 100 by 60 becomes 120 by 80.
    EXPECT_NEAR(AreaOf(Drawn(mask)), 1000 * 1000 - 120 * 80, 5);

    for (const Ref<Graphic> graphic : std::initializer_list<Ref<Graphic>> { circle, card, chart, ring, mask }) {
        // With no size, a division by width or height would show up as NaN or infinity.
        graphic->object->SetSize({});
        for (const Vertex& point : Drawn(graphic).points)
            EXPECT_TRUE(std::isfinite(point.at.x) && std::isfinite(point.uv.x)) << graphic->Info().name;
    }
}

TEST_F(Shapes, TheMaskLetsOnlyTheTargetBeTapped)
{
    const Ref<Object> target = Object::New("Target", Scene::Root());
    target->Add<Picture>();
    const Ref<HollowOutMask> mask = Add<HollowOutMask>({ 1080, 1920 });
    mask->SetTarget(target);
    // The move comes after SetTarget, so the hole has to follow its target.
    target->SetAt({ 200, 0 }); // It may move.
    Scene::Frame(0.02);
    EXPECT_EQ(Input::ObjectAt({ 200, 0 }), target);
    EXPECT_EQ(Input::ObjectAt({ 255, 0 }), Ref(mask->object)); // in the hole, beside the target
    EXPECT_EQ(Input::ObjectAt({ 0, 0 }), Ref(mask->object));
    target->Destroy();
    // Once the target is gone, the mask takes taps there too, without another frame.
    EXPECT_EQ(Input::ObjectAt({ 200, 0 }), Ref(mask->object));
}

TEST_F(Shapes, GradientsReachFromEdgeToEdge)
{
    const Ref<Picture> picture = Add<Picture>({ 100, 100 });
    picture->color = { 1, 1, 1, 0.5f };
    const Ref<UiEffect::GradientColor> gradient = picture->object->Add<UiEffect::GradientColor>();
    gradient->colorTop = { 1, 0, 0 };
    gradient->colorBottom = { 0, 0, 1 };
    const auto corner = [&](float x, float y) {
        // A new mesh for each call keeps one gradient from being laid over another. The point must
        // match a vertex exactly, here at 50 or -50.
        Mesh mesh = Drawn(picture);
        gradient->Change(mesh, {});
        return std::ranges::find(mesh.points, Vec2 { x, y }, &Vertex::at)->color;
    };
    gradient->direction = gradient->Vertical;
    EXPECT_EQ(corner(50, 50), Pack({ 1, 0, 0 }));
    EXPECT_EQ(corner(50, -50), Pack({ 0, 0, 1 }));
    gradient->isGradientAlpha = false;
    // Now the picture's own alpha of 0.5 stays, where before the gradient's 1 replaced it.
    EXPECT_EQ(corner(50, 50), Pack({ 1, 0, 0, 0.5f }));
    gradient->direction = gradient->Both;
    EXPECT_EQ(corner(-50, 50), Pack({ 1, 0, 0, 0.5f })); // left is red, too
    // Both directions are multiplied: red (1, 0, 0) times blue (0, 0, 1) leaves 0 in each channel.
    EXPECT_EQ(corner(50, 50), Pack({ 0, 0, 0, 0.5f }));  // right is blue
}

TEST_F(Shapes, ATimerCallsOnceAndGoes)
{
    const Ref<UiExtend::OnceTimer> timer = Scene::Root()->Add<UiExtend::OnceTimer>();
    int calls = 0;
    timer->time = 0.1f;
    timer->OnTimeUp.Add(&*Scene::Root(), [&] { ++calls; });
    const auto frames = [](int count) {
        while (count-- > 0)
            Scene::Frame(0.02);
    };
    frames(20);
    EXPECT_EQ(calls, 0); // It waits until it is switched on.
    timer->SetOn(true);
    // Four frames make 0.08 seconds, just short of 0.1; the next 20 go far enough past it to
    // reveal a second call.
    frames(4);
    EXPECT_EQ(calls, 0);
    frames(20);
    EXPECT_EQ(calls, 1);
    // The timer removes itself after its call, which empties this Ref.
    EXPECT_FALSE(timer);
}
