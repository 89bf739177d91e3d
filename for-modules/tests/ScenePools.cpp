/*
 * Checks two kinds of pool: SceneObjectPool, which leaves to its user what counts as free, and
 * PoolEntity, which moves its units between a work and an idle branch. Both copy a template only
 * when no unit is free.
 */
#include "for-modules/PoolManager.h"
#include "for-modules/SceneObjectPool.h"
#include "stage/Scene.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

struct ScenePools : testing::Test {
    ~ScenePools() override { Scene::EndRun(); }
    Ref<Object> board = Object::New("Board", Scene::Root());
};

TEST_F(ScenePools, SceneObjectsAreCopiedOnlyWhenNoneIsFree)
{
    using PoolManager::PoolUnit;
    std::vector<std::string> told;
    Games::GameCommon::SceneObjectPool<PoolUnit> pool;
    const Ref<PoolUnit> card = Object::New("Card", board)->Add<PoolUnit>();
    pool.Template = card;
    // A unit is free while it is inactive. The handlers for Got and Returned must therefore switch
    // it on and off, or Get would hand out the same one twice.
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

    // The template is not a unit of the pool, and first is in it already, so both calls are
    // refused.
    EXPECT_THROW(pool.Return(card), std::logic_error);
    EXPECT_THROW(pool.Add(first), std::logic_error);
    pool.Remove(first);
    EXPECT_THROW(pool.Remove(first), std::logic_error);
    // Release destroys what the pool still holds. As first was removed before, it lives on.
    pool.Release();
    EXPECT_TRUE(first);
    EXPECT_FALSE(second);
}

TEST_F(ScenePools, UnitsRestBelowTheirPool)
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
    // Restoring twice must not list the unit twice, or the two requests below would both get
    // Small_0.
    first->Restore();
    EXPECT_EQ(first->object->Path(), pool->object->Path() + "/idle/Small_0");
    EXPECT_FALSE(first->object->IsShown());
    EXPECT_EQ(pool->GetIdleUnit("small"), first);
    EXPECT_EQ(pool->GetIdleUnit("small")->object->name, "Small_2");

    second->Restore();
    second->object->Destroy(); // by someone else
    // The destroyed unit is passed over, and its number is not given out again.
    EXPECT_EQ(pool->GetIdleUnit("small")->object->name, "Small_3");

    board->Destroy();
    EXPECT_FALSE(pool);
    board = Object::New("Board", Scene::Root());
    // The old pool went with its board, so the same name must now give a new one.
    EXPECT_TRUE(Registry::CreatePoolEntity("Fish", board));
    Registry::Clear();
    EXPECT_TRUE(board->Children().empty());
}
