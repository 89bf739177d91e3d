#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// A mark that shows whether an answer was right. What it looks like, and when it calls `then`, a derived one says.
class ResultBase : public Component {
public:
    FIELDS(IsDie)
    METHODS(Die)

    using Callback = std::function<void()>;
    virtual void Revived(bool result, Ref<Object> target, Callback then);
    virtual void Revived(bool result, Vec3 from, Vec3 to, Callback then);
    virtual void Die();

    bool IsDie = false; // It is in use.
};

// Shows such marks, and uses those again that are done.
class ResultPool : public Component {
public:
    FIELDS(Result_Clone)
    METHODS(ClearResultList, SearchUseResult)
    STATE(ResultList)
    void Created() override { ClearResultList(); }

    void ClearResultList();
    Ref<ResultBase> SearchUseResult();
    void ShowResult(bool result, Vec3 from, Vec3 to, ResultBase::Callback then);
    void ShowResult(Ref<Object> target, bool result, ResultBase::Callback then);

private:
    Ref<Object> Result_Clone;
    std::vector<Ref<ResultBase>> ResultList;
};
