#include "stage/Scene.h"
#include "utils/ObjectPool.h"
#include "utils/PoolManager.h"
#include "utils/SceneObjectPool.h"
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

TEST_F(Pools, SceneObjectsAreCopiedOnlyWhenNoneIsFree)
{
    using PoolManager::PoolUnit;
    std::vector<std::string> told;
    Games::GameCommon::SceneObjectPool<PoolUnit> pool;
    const Ref<PoolUnit> card = Object::New("Card", board)->Add<PoolUnit>();
    pool.Template = card;
    pool.ToGet = [](Ref<PoolUnit> unit) { return !unit->object->IsActive(); };
    pool.Instantiated.Add(card.Get(), [&](auto) { told.push_back("made"); });
    pool.Got.Add(card.Get(), [&](auto unit) { told.push_back("got"), unit->object->SetActive(true); });
    pool.Returned.Add(card.Get(), [&](auto unit) { told.push_back("returned"), unit->object->SetActive(false); });

    const Ref<PoolUnit> first = pool.Get(), second = pool.Get();
    EXPECT_EQ(first->object->name, "Card");
    pool.Return(first);
    EXPECT_EQ(pool.Get(), first);
    EXPECT_EQ(pool.Count(), 2);
    EXPECT_THAT(told, ElementsAre("made", "got", "made", "got", "returned", "got"));

    EXPECT_THROW(pool.Return(card), std::logic_error);
    EXPECT_THROW(pool.Add(first), std::logic_error);
    pool.Remove(first);
    EXPECT_THROW(pool.Remove(first), std::logic_error);
    pool.Release();
    EXPECT_TRUE(first);
    EXPECT_FALSE(second);
}

TEST_F(Pools, UnitsRestBelowTheirPool)
{
    using namespace PoolManager;
    using Registry = PoolManager::PoolManager;
    const Ref<PoolEntity> pool = Registry::CreatePoolEntity("Fish", board);
    EXPECT_EQ(Registry::CreatePoolEntity("Fish", board), pool);
    pool->GetTargetList("small").SetTemplate(Object::New("Small", board));

    const Ref<PoolUnit> first = pool->GetIdleUnit("small"), second = pool->GetIdleUnit("small");
    EXPECT_EQ(first->object->Path(), pool->object->Path() + "/work/Small_0");
    EXPECT_EQ(second->object->name, "Small_1");

    first->Restore();
    first->Restore();
    EXPECT_EQ(first->object->Path(), pool->object->Path() + "/idle/Small_0");
    EXPECT_FALSE(first->object->IsShown());
    EXPECT_EQ(pool->GetIdleUnit("small"), first);
    EXPECT_EQ(pool->GetIdleUnit("small")->object->name, "Small_2");

    second->Restore();
    second->object->Destroy(); // by someone else
    EXPECT_EQ(pool->GetIdleUnit("small")->object->name, "Small_3");

    board->Destroy();
    EXPECT_FALSE(pool);
    board = Object::New("Board", Scene::Root());
    EXPECT_TRUE(Registry::CreatePoolEntity("Fish", board));
    Registry::Clear();
    EXPECT_TRUE(board->Children().empty());
}
