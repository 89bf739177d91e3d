#pragma once
#include "stage/Object.h"
#include <map>
#include <stdexcept>

// Pools of objects in the scene: idle units lie hidden below their pool, those in use below another child of it.
//
//     Ref<PoolEntity> pool = PoolManager::CreatePoolEntity("Fish", board);
//     pool->GetTargetList("small").SetTemplate(smallFish);
//     Ref<PoolUnit> fish = pool->GetIdleUnit("small");   …   fish->Restore();
namespace PoolManager {

class PoolEntity;
class PoolUnitList;

enum class PoolUnitStatuType { Idle, Work };

// Stands on each object of a pool.
class PoolUnit : public Component {
public:
    FIELDS(destroyTimer)
    METHODS(Restore)
    STATE(unitStatu, parentList)
    float destroyTimer = 10; // for whoever wants it; the pool does not read it
    PoolUnitStatuType unitStatu = PoolUnitStatuType::Idle;
    Ref<PoolUnitList> parentList;

    virtual void Restore(); // gives it back
};

// The units of one kind
class PoolUnitList : public Thing {
public:
    STATE(pool, unitTemplate, idleList, workList, m_createdNum)
    explicit PoolUnitList(PoolEntity* pool)
        : pool(pool)
    {
    }

    void SetTemplate(Ref<Object> copied) { unitTemplate = copied; } // Without one, a unit is an empty object.
    template <class Unit = PoolUnit> Ref<Unit> GetIdleUnit()
    {
        PoolUnit* unit = GetIdleUnit(infoOf<Unit>).Get();
        if (!unit->Info().Is(infoOf<Unit>))
            throw std::logic_error("one list of a pool is meant for one kind of unit");
        return static_cast<Unit*>(unit);
    }
    void RestoreUnit(Ref<PoolUnit> unit);

private:
    Ref<PoolUnit> GetIdleUnit(const ClassInfo& kind);
    Ref<PoolUnit> CreateNewUnit(const ClassInfo& kind);

    Ref<PoolEntity> pool;
    Ref<Object> unitTemplate;
    std::vector<Ref<PoolUnit>> idleList, workList;
    int m_createdNum = 0; // numbers the names
};

class PoolEntity : public Component {
public:
    FIELDS(_workParent, _idleParent)
    METHODS(GetTargetList, workParent, idleParent, OnUnitChangePool)

    PoolUnitList& GetTargetList(std::string key = ""); // made when it is first asked for
    template <class Unit = PoolUnit> Ref<Unit> GetIdleUnit(std::string key = "")
    {
        return GetTargetList(std::move(key)).template GetIdleUnit<Unit>();
    }

    Ref<Object> workParent(); // both are made when the template has none
    Ref<Object> idleParent();
    void OnUnitChangePool(Ref<PoolUnit> unit); // puts it below one of them

private:
    Ref<Object> _workParent, _idleParent;
    std::map<std::string, PoolUnitList> poolTale;
};

// The pools by name
struct PoolManager {
    static Ref<PoolEntity> CreatePoolEntity(const std::string& name, Ref<Object> parent); // or the one that is there
    static Ref<PoolEntity> CreatePoolEntity(Ref<Object> go);                              // on this very object
    static void DestroyPool(const std::string& poolName);                                 // and all its units
    static void Clear();
};

}
