#include "stage/Scene.h"
#include "utils/ObjectPool.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

struct Pools : testing::Test {
    ~Pools() override { Scene::EndRun(); }
    Ref<Object> board = Object::New("Board", Scene::Root());
};

TEST_F(Pools, HandOutTheLastOneFirstAndNothingTwice)
{
    const Ref<Object> a = Object::New("A", board), b = Object::New("B", board);
    Orix::CoreModule::ObjectPool<Ref<Object>> pool([&] { return Object::New("New", board); });
    pool.Release({ a, b, b });
    EXPECT_EQ(pool.Get(), b);
    EXPECT_EQ(pool.Get(), a);
    EXPECT_EQ(pool.Get()->name, "New");
    EXPECT_THROW(Orix::CoreModule::ObjectPool<int>(nullptr), std::invalid_argument);

    UiExtend::ObjectPool<std::string> counted;
    counted.Get();
    counted.Release(counted.Get());
    EXPECT_THAT(
        std::vector({ counted.CountAll(), counted.CountInactive(), counted.CountActive() }), ElementsAre(2, 1, 1));
}

TEST_F(Pools, ListsComeBackEmptyAndKeepTheirMemory)
{
    using Points = Orix::CoreModule::ListPool<Vec3>;
    std::vector<Vec3> points = Points::Get();
    points.resize(100);
    const Vec3* memory = points.data();
    Points::Release(std::move(points));
    points = Points::Get();
    EXPECT_THAT(points, IsEmpty());
    points.resize(100);
    EXPECT_EQ(points.data(), memory);
}
