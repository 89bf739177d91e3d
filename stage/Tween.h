#pragma once
#include "stage/Object.h"
#include <array>
#include <concepts>
#include <cstring>
#include <span>

// How a movement spreads over its time. The first six are the design's own.
enum class Ease {
    Linear,
    Out, // quick, then settling: what comes
    In,  // slow, then away: what goes
    InOut,
    Pop, // a little too far, and back
    Breath,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic
};
CHOICES(Ease, Linear, Out, In, InOut, Pop, Breath, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic,
    OutCubic, InOutCubic)
float Eased(Ease ease, float part); // 0 → 0, 1 → 1

// Something that changes over time:
//
//     MoveTo(card, { 0, 300 }, 0.36f).With(Ease::Pop).Then(this, [this] { TurnCard(); });
//     ScaleTo(star, 1, 0.45f).From(2.2f).After(0.22f * index);
//     WAIT(FadeTo(hint, 0, 0.2f));
//     Sequence(MoveTo(bird, nest, 1), Together(ScaleTo(bird, 0.8f, 0.3f), TurnTo(bird, 90, 0.3f))).Repeat();
//
// It begins at once, from the value that is there when its delay is over, and ends exactly on its last value. It ends
// with its object, and then calls nothing. What this returns is only its name: letting go of it changes nothing.
class Tween {
public:
    static constexpr int endless = -1;

    Tween With(Ease ease) const;             // otherwise Ease::OutQuad, and Ease::Linear for a sequence
    Tween After(float seconds) const;        // waits first
    Tween Repeat(int times = endless) const; // each time from the beginning
    Tween Swing(int times = endless) const;  // each time there and back
    Tween InRealTime() const;                // goes on while the game is paused
    template <class T> Tween From(T value) const { return StartAt(ToValue(value)); } // puts it there at once
    Tween Then(Thing* owner, std::function<void()> deed) const; // at its end, if the owner is still there

    bool IsDone() const; // also when it was stopped, or its object is gone
    void Stop() const;   // stays where it is, and calls nothing
    void Finish() const; // goes to its end now, and calls what it has to call

    // Of one object and its components
    static void StopAll(const Object& object);
    static void FinishAll(const Object& object);

    static bool AreAny(); // Those without an end do not count while nobody sees them.
    static void Run();    // called by the scene's frame

    // What stands behind the functions below
    using Value = std::array<float, 4>;
    template <class T> static Value ToValue(T from)
    {
        Value value {};
        if constexpr (std::is_arithmetic_v<T>) {
            value.fill(float(from)); // ScaleTo(star, 2, …) means all sides.
        } else {
            static_assert(sizeof(T) <= sizeof(Value) && sizeof(T) % sizeof(float) == 0);
            std::memcpy(value.data(), &from, sizeof(T));
        }
        return value;
    }
    template <class T> static T As(const Value& value)
    {
        T as;
        std::memcpy(static_cast<void*>(&as), value.data(), sizeof(T));
        return as;
    }
    using Get = std::function<Value()>;
    using Set = std::function<void(const Value&)>;
    static Tween Make(const Thing* owner, Get get, Set set, Value to, float seconds);
    static Tween Group(std::span<const Tween> parts, bool isSequence);

private:
    friend struct TweenRun;
    Tween StartAt(Value value) const;
    uint32_t place = 0, age = 0;
};

// An object, or the object of any of its components
struct ObjectOf {
    template <class T> ObjectOf(const Ref<T>& thing)
        : ObjectOf(&*thing)
    {
    }
    ObjectOf(Object* object)
        : object(object)
    {
    }
    ObjectOf(Component* component)
        : object(component->object)
    {
    }
    Ref<Object> object;
};

Tween MoveTo(ObjectOf piece, Vec2 at, float seconds); // `at`, as templates write it
Tween MoveLocalTo(ObjectOf piece, Vec3 at, float seconds);
Tween MoveWorldTo(ObjectOf piece, Vec3 at, float seconds);
Tween MoveAlong(ObjectOf piece, std::vector<Vec2> points, float seconds); // from where it is, in one smooth curve
Tween SizeTo(ObjectOf piece, Vec2 size, float seconds);
Tween ScaleTo(ObjectOf piece, Vec3 scale, float seconds);
inline Tween ScaleTo(ObjectOf piece, float scale, float seconds)
{
    return ScaleTo(piece, Vec3 { scale, scale, scale }, seconds);
}
Tween TurnTo(ObjectOf piece, Vec3 angles, float seconds); // as many turns as the numbers say
Tween TurnTo(ObjectOf piece, float angle, float seconds);

class Graphic;
Tween TintTo(Ref<Graphic> graphic, Color color, float seconds);
Tween FadeTo(ObjectOf piece, float opacity, float seconds); // with all that lies below it

// Any other value of one to four numbers:  Animate(this, 0.f, 1.f, 0.8f, [this](float part) { ShowScore(part); });
template <class T, class F> Tween Animate(const Thing* owner, T from, T to, float seconds, F set)
{
    return Tween::Make(
        owner, [from] { return Tween::ToValue(from); },
        [set](const Tween::Value& value) mutable { set(Tween::As<T>(value)); }, Tween::ToValue(to), seconds);
}

// One after another, or all at once; both also take a vector.
inline Tween Sequence(std::span<const Tween> parts) { return Tween::Group(parts, true); }
inline Tween Together(std::span<const Tween> parts) { return Tween::Group(parts, false); }
template <std::same_as<Tween>... T> Tween Sequence(T... parts) { return Sequence(std::array { parts... }); }
template <std::same_as<Tween>... T> Tween Together(T... parts) { return Together(std::array { parts... }); }
