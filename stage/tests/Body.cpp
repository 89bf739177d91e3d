/*
 * Moves a round body among solid walls and checks where it ends up and which walls it tells of.
 * The first test runs whole scene frames and follows one ball along a floor, into a thin wall and
 * past it; the second calls Step directly and throws a ball about in a thousand random mazes. Both
 * build their scenes from the fixture's helpers, which hang objects under the scene's root. The
 * fixture ends the run after each test, and the maze test also ends it after each maze.
 */
#include "stage/Body.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

struct BodyTest : testing::Test {
    ~BodyTest() override { Scene::EndRun(); }

    static Ref<Object> Make(const char* name, Vec2 at, Vec2 size)
    {
        const Ref<Object> object = Object::New(name, Scene::Root());
        object->SetAt(at);
        object->SetSize(size);
        return object;
    }
    static Ref<Solid> Wall(Vec2 at, Vec2 size) { return Make("Wall", at, size)->Add<Solid>(); }
    static Ref<Body> Ball(Vec2 at, Vec2 size = { 60, 60 })
    {
        const Ref<Body> ball = Make("Ball", at, size)->Add<Body>();
        ball->isRound = true;
        return ball;
    }
};

TEST_F(BodyTest, WallsStopItAndItSlidesAlongThem)
{
    // The tops lie at -80 + 50 = -30, just where a ball of radius 30 at height 0 touches them.
    for (int i = 0; i < 20; ++i)
        Wall({ float(i) * 100, -80 }, { 100, 100 })->object->name = "Floor"; // many pieces, no bumps
    Wall({ 1500, 0 }, { 1, 60 });
    const Ref<Body> ball = Ball({ 0, 0 });
    std::string told;
    ball->onBump.Add(&*ball, [&](Ref<Solid> wall) { told += wall->object->name + " "; });

    ball->speed = { 500, -500 };
    // 50 frames of 0.02 make one second, so the ball slides 500 points while the floor takes the
    // downward speed.
    for (int i = 0; i < 50; ++i)
        Scene::Frame(0.02);
    EXPECT_NEAR(ball->At().x, 500, 1);
    EXPECT_NEAR(ball->At().y, 0, 0.2f);
    EXPECT_EQ(told, "Floor ");
    ball->MoveTo({ 100000, 0 }); // faster than anything, against a wall thinner than anything
    // The near face is at 1499.5; less the radius of 30 that gives 1469.5.
    EXPECT_NEAR(ball->At().x, 1469, 2);
    EXPECT_EQ(told, "Floor Wall ");
    ball->object->SetAt({ 1800, 0 }); // Put elsewhere, it is there.
    EXPECT_EQ(ball->At().x, 1800);
}

// Rooms between walls as thin as a line, of all kinds: the ball never comes to a room that no way leads to.
TEST_F(BodyTest, NeverLeavesAMaze)
{
    constexpr int side = 6;
    constexpr float cell = 100;
    const auto middle = [](int row, int column) {
        return Vec2 { (float(column) - (side - 1) / 2.f) * cell, (float(row) - (side - 1) / 2.f) * cell };
    };
    for (int maze = 0; maze < 1000; ++maze) {
        Random::Seed(uint64_t(maze));
        int rooms[side * side];
        for (int i = 0; i < side * side; ++i)
            rooms[i] = i;
        const auto wall = [&](Vec2 at, float angle) {
            // One point longer than a cell, so that walls overlap where they meet.
            const Ref<Solid> solid = Wall(at, { cell + 1, 1 });
            solid->object->SetAngle(angle);
            solid->isRound = Random::Below(3) == 0;
            if (Random::Below(3) == 0) // a wedge
                solid->corners = { { -cell / 2, -1 }, { cell / 2, -1 }, { cell / 2, 1 }, { 0, 8 }, { -cell / 2, 1 } };
        };
        for (int row = 0; row < side; ++row) {
            for (int column = 0; column < side; ++column) {
                const Vec2 at = middle(row, column);
                const struct {
                    int row, column;
                    Vec2 edge;
                    float angle;
                } neighbours[] = { { row + 1, column, { 0, cell / 2 }, 0 }, { row, column + 1, { cell / 2, 0 }, 90 } };
                for (const auto& [otherRow, otherColumn, edge, angle] : neighbours) {
                    if (otherRow == side || otherColumn == side || Random::Below(2) == 0) {
                        wall(at + edge, angle);
                        continue;
                    }
                    // This must be a copy: replace takes its values by reference and would
                    // otherwise overwrite the number it is still looking for.
                    const int joined = rooms[otherRow * side + otherColumn];
                    std::ranges::replace(rooms, joined, rooms[row * side + column]);
                }
                if (row == 0)
                    wall(at - Vec2 { 0, cell / 2 }, 0);
                if (column == 0)
                    wall(at - Vec2 { cell / 2, 0 }, 90);
            }
        }
        const int start = Random::Below(side * side);
        const Ref<Body> ball = Ball(middle(start / side, start % side), { 50, 50 });
        constexpr float usual = 150;
        for (int i = 0; i < 40; ++i) {
            // Moves 0, 10, 20 and 30 go at 150000 points a second, the others at 1500.
            const float angle = Random::Between(0.f, 6.283f), speed = usual * (i % 10 ? 10 : 1000);
            ball->speed = Vec2 { std::cos(angle), std::sin(angle) } * speed;
            for (int step = 0; step < 3; ++step)
                ball->Step();
            // Undoes middle: row 0 lies at -250, and -250 / 100 + 3 = 0.5, which floors to 0.
            const Vec2 at = ball->At() / cell + Vec2 { side, side } / 2;
            const int row = int(std::floor(at.y)), column = int(std::floor(at.x));
            ASSERT_TRUE(row >= 0 && row < side && column >= 0 && column < side) << "maze " << maze;
            ASSERT_EQ(rooms[row * side + column], rooms[start]) << "maze " << maze << ", move " << i;
        }
        Scene::EndRun();
    }
}
