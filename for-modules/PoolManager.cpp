/*
 * Keeps named pools of scene objects and lends their units out again. A pool finds or makes a list
 * by key; the list takes an idle unit or creates one, marks it as working and has the pool move it
 * below the matching parent. Restore goes back the same way through parentList. A unit's status,
 * its place in idleList or workList and its parent in the scene change together, so moves must go
 * through the list.
 */
#include "for-modules/PoolManager.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Script.h"

namespace PoolManager {
COMPONENT(PoolUnit, Component)
COMPONENT(PoolEntity, Component)

static PerRun<std::map<std::string, Ref<PoolEntity>>> poolList;

void PoolUnit::Restore()
{
    HOTFIX();
    if (parentList)
        parentList->RestoreUnit(this);
}

Ref<PoolUnit> PoolUnitList::GetIdleUnit(const ClassInfo& kind)
{
    // Dead entries are dropped only at the end, where units are taken; deeper ones wait until they
    // get there.
    while (!idleList.empty() && !idleList.back())
        idleList.pop_back(); // destroyed by someone else

    Ref<PoolUnit> unit;
    if (idleList.empty()) {
        unit = CreateNewUnit(kind);
    } else {
        unit = idleList.back();
        idleList.pop_back();
    }
    workList.push_back(unit);
    unit->unitStatu = PoolUnitStatuType::Work;
    pool->OnUnitChangePool(unit);
    return unit;
}

Ref<PoolUnit> PoolUnitList::CreateNewUnit(const ClassInfo& kind)
{
    const Ref<Object> made =
        unitTemplate ? unitTemplate->Copy(pool->workParent()) : Object::New(std::string(kind.name), pool->workParent());
    made->name += "_" + std::to_string(m_createdNum++);
    Component* unit = made->Find(kind);
    unit = unit ? unit : made->Add(kind);
    static_cast<PoolUnit*>(unit)->parentList = this;
    return static_cast<PoolUnit*>(unit);
}

void PoolUnitList::RestoreUnit(Ref<PoolUnit> unit)
{
    // A unit given back twice stops here, so it can't enter idleList twice and be lent to two
    // users.
    if (!unit || unit->unitStatu != PoolUnitStatuType::Work)
        return;
    std::erase(workList, unit);
    idleList.push_back(unit);
    // OnUnitChangePool picks the parent by this status, so it has to be set first.
    unit->unitStatu = PoolUnitStatuType::Idle;
    pool->OnUnitChangePool(unit);
}

PoolUnitList& PoolEntity::GetTargetList(std::string key)
{
    // Units point back to their list, which works because a std::map doesn't move its entries when
    // others are added.
    return poolTale.try_emplace(key.empty() ? "PoolManager.PoolUnit" : std::move(key), this).first->second;
}

Ref<Object> PoolEntity::workParent()
{
    HOTFIX();
    if (!_workParent)
        _workParent = Object::New("work", object);
    return _workParent;
}

Ref<Object> PoolEntity::idleParent()
{
    HOTFIX();
    if (!_idleParent) {
        _idleParent = Object::New("idle", object);
        _idleParent->SetActive(false);
    }
    return _idleParent;
}

void PoolEntity::OnUnitChangePool(Ref<PoolUnit> unit)
{
    HOTFIX(unit);
    if (unit)
        unit->object->SetParent(unit->unitStatu == PoolUnitStatuType::Idle ? idleParent() : workParent(), true);
}

Ref<PoolEntity> PoolManager::CreatePoolEntity(const std::string& name, Ref<Object> parent)
{
    const Ref<PoolEntity> known = (*poolList)[name];
    return known ? known : CreatePoolEntity(Object::New(name, parent ? parent : Scene::Root()));
}

Ref<PoolEntity> PoolManager::CreatePoolEntity(Ref<Object> go)
{
    Ref<PoolEntity>& pool = (*poolList)[go->name];
    if (!pool)
        pool = go->Add<PoolEntity>();
    return pool;
}

void PoolManager::DestroyPool(const std::string& poolName)
{
    const auto entry = poolList->find(poolName);
    if (entry == poolList->end())
        return;
    const Ref<PoolEntity> pool = entry->second;
    // poolName may refer to this entry's own key, as Clear passes it, so it must not be read after
    // the erase.
    poolList->erase(entry);
    if (pool)
        pool->object->Destroy();
}

void PoolManager::Clear()
{
    // DestroyPool erases the entry even when its pool is gone, or this loop would not end.
    while (!poolList->empty())
        DestroyPool(poolList->begin()->first);
}
}

CALLS(PoolManager::PoolManager::DestroyPool, PoolManager::PoolManager::Clear)

using PoolManager::PoolUnitList;
CALLS_OF(PoolUnitList, SetTemplate, RestoreUnit)
static const HotModule::Word units { "PoolUnitList.GetIdleUnit",
    [](Ref<Thing> list) { return dynamic_cast<PoolUnitList&>(*list).GetIdleUnit(); } };
