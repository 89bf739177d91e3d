#pragma once
#include "stage/Object.h"

// What routines wait for, under the names that the app uses: WAIT(WaitForUtils::WaitForSecond(0.5f));
namespace WaitForUtils {
constexpr EndOfFrame WaitFrame;
inline Seconds WaitForSecond(float time) { return Seconds(time); }
inline RealSeconds WaitForSecondsRealtime(float time) { return RealSeconds(time); }
template <class F> While<F> WaitWhile(F predicate) { return While<F>(std::move(predicate)); }
template <class F> When<F> WaitUntil(F predicate) { return When<F>(std::move(predicate)); }

class Movement {
public:
    Movement(std::vector<Ref<Object>> transforms, std::vector<Vec3> froms, std::vector<Vec3> tos, float time);
    bool IsDone() const; // Asked once a frame; each time it moves them on.

private:
    std::vector<Ref<Object>> transforms;
    std::vector<Vec3> froms, tos;
    float time;
    mutable float part = 0;
};
// Moves through the world in a straight line, and ends exactly at `to`.
Movement MoveTo(Ref<Object> transform, Vec3 from, Vec3 to, float time);
Movement MoveTo(std::vector<Ref<Object>> transforms, std::vector<Vec3> froms, std::vector<Vec3> tos, float time);
}
