#include "utils/WaitForUtils.h"
#include <stdexcept>

namespace WaitForUtils {
Movement::Movement(std::vector<Ref<Object>> transforms, std::vector<Vec3> froms, std::vector<Vec3> tos, float time)
    : transforms(std::move(transforms))
    , froms(std::move(froms))
    , tos(std::move(tos))
    , time(time)
{
    if (!(time > 0))
        throw std::out_of_range("time");
    if (this->froms.size() != this->transforms.size() || this->tos.size() != this->transforms.size())
        throw std::logic_error("each transform needs a start and an end");
}

bool Movement::IsDone() const
{
    const float step = Clock::step / time;
    part = 1 - part <= step ? 1 : part + step;
    for (std::size_t i = 0; i < transforms.size(); ++i)
        transforms[i]->SetWorldAt(part == 1 ? tos[i] : Mix(froms[i], tos[i], part));
    return part == 1;
}

Movement MoveTo(Ref<Object> transform, Vec3 from, Vec3 to, float time)
{
    return Movement({ transform }, { from }, { to }, time);
}

Movement MoveTo(std::vector<Ref<Object>> transforms, std::vector<Vec3> froms, std::vector<Vec3> tos, float time)
{
    return Movement(std::move(transforms), std::move(froms), std::move(tos), time);
}
}
