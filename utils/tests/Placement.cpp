#include "stage/Scene.h"
#include "utils/LineSegment.h"
#include "utils/RectTransformExtension.h"
#include <gtest/gtest.h>

using namespace Extensions::Transformation;
using namespace Extensions::Transformation::RectTransformExtension;

// The board is 400 × 300 and stands with its centre at (100, 50); pieces stand on it.
struct Placement : testing::Test {
    ~Placement() override { Scene::EndRun(); }

    static Ref<Object> Make(Ref<Object> parent, Vec2 at, Vec2 size)
    {
        const Ref<Object> object = Object::New("Piece", parent);
        object->SetAt(at);
        object->SetSize(size);
        return object;
    }

    Ref<Object> board = Make(Scene::Root(), { 100, 50 }, { 400, 300 });
    Ref<Object> piece = Make(board, { 20, -30 }, { 60, 40 });
};

static void ExpectPoint(Vec3 point, float x, float y)
{
    EXPECT_NEAR(point.x, x, 0.001f);
    EXPECT_NEAR(point.y, y, 0.001f);
}

TEST_F(Placement, RectanglesInTheWorld)
{
    piece->SetPivot({ 0, 1 });
    piece->SetScale({ 2, 0.5f, 1 });
    const auto [width, height, xMin, xMax, yMin, yMax] = AdjustRectStatus(piece); // its upper left corner at (120, 20)
    EXPECT_EQ(std::vector({ width, height, xMin, xMax, yMin, yMax }), std::vector<float>({ 120, 20, 120, 240, 0, 20 }));
    EXPECT_EQ(AdjustRectNonScaled(piece), (Rect { { 120, -20 }, { 180, 20 } }));

    const std::array<Vec3, 4> corners = piece->Corners();
    ExpectPoint(corners[0], 120, 0);
    ExpectPoint(corners[1], 120, 20);
    ExpectPoint(corners[2], 240, 20);
    ExpectPoint(corners[3], 240, 0);

    for (int i = 0; i < 1000; ++i)
        ASSERT_TRUE(Contains(piece, RandomInside(piece)));
}

TEST_F(Placement, EachAxisIsFixedOrStretched)
{
    piece->SetAnchors({ 0, 0.5f }, { 1, 0.5f });
    EXPECT_THROW(GetWidth(piece), std::logic_error);
    EXPECT_THROW(GetPosX(piece), std::logic_error);
    EXPECT_EQ(GetHeight(piece), 40);
    EXPECT_EQ(GetPosY(piece), -30);
    EXPECT_THROW(GetTop(piece), std::logic_error);

    SetRight(SetLeft(piece, 10), 30);
    EXPECT_EQ(GetLeft(piece), 10);
    EXPECT_EQ(GetRight(piece), 30);
    EXPECT_EQ(GetLogicalWidth(piece), 360);
    SetPosX(SetWidth(piece, 5), 5);
    EXPECT_EQ(GetLogicalWidth(piece), 360);

    piece->SetAnchors({ 0.25f, 0 }, { 0.75f, 0 });
    SetLogicalWidth(piece, 300);
    EXPECT_EQ(piece->Size(), Vec2(100, 40));
    EXPECT_EQ(GetLogicalWidth(piece), 300);
}

TEST_F(Placement, SmartChangesLeaveItInPlace)
{
    const std::array<Vec3, 4> before = piece->Corners();
    SetPivot(piece, 0, 1);
    SetAnchorMin(piece, 0.25f, {});
    SetAnchorMax(piece, {}, 1);
    EXPECT_EQ(piece->AnchorMin(), Vec2(0.25f, 0.5f));
    EXPECT_EQ(piece->AnchorMax(), Vec2(0.5f, 1));
    for (int i = 0; i < 4; ++i)
        ExpectPoint(piece->Corners()[i], before[i].x, before[i].y);

    SetAnchorMin(piece, 0, {}, false); // Without it, the piece moves along.
    EXPECT_EQ(piece->Corners()[0].x, before[0].x - 100);
}

TEST_F(Placement, HalfPointsSnapToTheEvenOne)
{
    for (const auto& [width, size] : { std::pair { 301.f, 150.f }, { 303.f, 152.f } }) {
        const Ref<Object> odd = Make(Make(Scene::Root(), {}, { width, 100 }), {}, {});
        odd->SetAnchors({ 0, 0 }, { 1, 0 });
        SetAnchorMin(odd, 0.5f, {});
        EXPECT_EQ(odd->Size().x, size);
    }
}

TEST_F(Placement, OverlapsHoweverTheyAreTurned)
{
    struct Case {
        Vec2 at, size;
        float angle;
        bool overlaps, isInside;
    };
    for (const auto& [at, size, angle, overlaps, isInside] : {
             Case { { 20, -30 }, { 10, 10 }, 0, true, true },   // within it
             Case { { 20, -30 }, { 200, 10 }, 0, true, false }, // across it: no corner lies in the other
             Case { { 80, -30 }, { 60, 40 }, 0, true, false },  // side by side, touching
             Case { { 81, -30 }, { 60, 40 }, 0, false, false },
             Case { { 68, 8 }, { 40, 40 }, 0, true, false },
             Case { { 68, 8 }, { 40, 40 }, 45, false, false }, // turned, no corner of it reaches the piece
             Case { { 20, -30 }, { 0, 10 }, 0, true, true },   // shrunk to a line
             Case { { 20, 90 }, { 0, 0 }, 0, false, false },
         }) {
        const Ref<Object> other = Make(board, at, size);
        other->SetAngle(angle);
        EXPECT_EQ(OverLaps(piece, other), overlaps) << at.x << "," << at.y << " " << angle;
        EXPECT_EQ(OverLaps(other, piece), overlaps) << at.x << "," << at.y << " " << angle;
        EXPECT_EQ(Inside(other, piece), isInside) << at.x << "," << at.y << " " << angle;
    }
    EXPECT_TRUE(Contains(piece, piece->Corners()[0]));
    EXPECT_FALSE(Contains(piece, piece->Corners()[2]));
}

TEST_F(Placement, OneCoordinateAtATime)
{
    board->SetScale(4);
    SetLossyScale(piece, 2);
    EXPECT_EQ(piece->Scale(), Vec3(0.5f, 1, 1));
    SetPosition(piece, 7);
    ExpectPoint(piece->WorldAt(), 7, 50 - 4 * 30);
    SetLocalPosition(piece, {}, 9);
    ExpectPoint(piece->LocalAt(), (7 - 100) / 4.f, 9);
    DestroyChildren(board);
    EXPECT_FALSE(piece);
    EXPECT_THROW(Validate(piece), std::logic_error);
}

TEST(LineSegment, CrossesAtItsEndsButNotAlongItself)
{
    const LineSegment line({ 0, 0 }, { 4, 4 });
    EXPECT_EQ(line.Intersection(LineSegment({ 0, 4 }, { 4, 0 })), Vec2(2, 2));
    EXPECT_TRUE(line & LineSegment({ 4, 4 }, { 9, 0 }));
    EXPECT_FALSE(line & LineSegment({ 1, 1 }, { 5, 5 }));
    EXPECT_FALSE(line & LineSegment({ 5, 0 }, { 5, 9 }));
    EXPECT_THROW(LineSegment({ 1, 1 }, { 1, 1 }), std::invalid_argument);
}
