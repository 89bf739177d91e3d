/*
 * Shows answer marks from a list that grows on demand. ShowResult takes the first mark not in use,
 * or a new copy of Result_Clone below the pool, and hands it the answer through Revived; the mark
 * stays taken until Die runs.
 */
#include "for-modules/ResultPool.h"
#include "stage/HotFix.h"

COMPONENT(ResultBase, Component)
COMPONENT(ResultPool, Component)

void ResultBase::Revived(bool result, Ref<Object> target, Callback then)
{
    HOTFIX(result, target, then);
    // Despite the name, true means taken: SearchUseResult passes over this mark until Die clears
    // it.
    IsDie = true;
    object->SetActive(true);
}

void ResultBase::Revived(bool result, Vec3 from, Vec3 to, Callback then)
{
    HOTFIX(result, from, to, then);
    IsDie = true;
    object->SetActive(true);
}

void ResultBase::Die()
{
    HOTFIX();
    IsDie = false;
    object->SetActive(false);
}

void ResultPool::ClearResultList()
{
    HOTFIX();
    for (const Ref<ResultBase>& mark : ResultList) {
        mark->Die();
        mark->object->Destroy();
    }
    ResultList.clear();
}

Ref<ResultBase> ResultPool::SearchUseResult()
{
    HOTFIX();
    const auto isFree = [](const Ref<ResultBase>& mark) { return !mark->IsDie; };
    if (const auto free = std::ranges::find_if(ResultList, isFree); free != ResultList.end())
        return *free;
    // The new mark isn't reserved here: until Revived sets IsDie, a second search may return it
    // too.
    return ResultList.emplace_back(Result_Clone->Copy(object)->Find<ResultBase>());
}

void ResultPool::ShowResult(bool result, Vec3 from, Vec3 to, ResultBase::Callback then)
{
    HOTFIX(result, from, to, then);
    SearchUseResult()->Revived(result, from, to, std::move(then));
}

void ResultPool::ShowResult(Ref<Object> target, bool result, ResultBase::Callback then)
{
    HOTFIX(target, result, then);
    SearchUseResult()->Revived(result, target, std::move(then));
}
