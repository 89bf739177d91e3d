#include "utils/RoundedRectangle.h"
#include "stage/Scene.h"
#include <gmock/gmock.h>

using Orix::EngineCoreModule::UI::RoundedRectangle;

struct Plate : testing::Test {
    Plate() { plate->object->SetSize({ 200, 100 }); }
    ~Plate() override { Scene::EndRun(); }

    Mesh Drawn()
    {
        Mesh mesh;
        plate->Draw(mesh);
        return mesh;
    }
    Ref<RoundedRectangle> plate = Object::New("Plate", Scene::Root())->Add<RoundedRectangle>();
};

TEST_F(Plate, IsAFanWithRoundCorners)
{
    plate->SetCornerRadii({ 0.5f, 0.5f, 0.5f, 0.5f });
    Mesh stadium = Drawn();
    EXPECT_EQ(stadium.points.size(), 69u + 68); // and a soft edge around it
    stadium.corners.resize(68 * 3);

    float area = 0; // of a rectangle of 100 × 100 and of the circle that the two ends make
    for (std::size_t i = 0; i < stadium.corners.size(); i += 3) {
        const Vec2 a = stadium.points[stadium.corners[i]].at, b = stadium.points[stadium.corners[i + 1]].at,
                   c = stadium.points[stadium.corners[i + 2]].at;
        area += std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) / 2;
    }
    EXPECT_NEAR(area, 100 * 100 + 3.1416f * 50 * 50, 20);

    plate->SetNormalized(false);
    EXPECT_THAT(plate->CornerRadii(), testing::Each(50));
    plate->SetCornerRadii({ 80, -1, 0, 10 });
    const Mesh mixed = Drawn();
    EXPECT_EQ(mixed.points[1].at, Vec2(100, 50));   // The upper right corner is none.
    EXPECT_NEAR(mixed.points[18].at.x, -50, 0.01f); // The upper left one is as large as the plate allows …
    EXPECT_THAT(plate->CornerRadii(), testing::ElementsAre(80, 0, 0, 10)); // … and keeps its wish.
}
