#pragma once
#include "stage/Clock.h"
#include "stage/Ref.h"
#include <coroutine>
#include <exception>
#include <functional>
#include <span>
#include <string_view>
#include <utility>

class Component;
struct Strand;

// A method that takes its time:
//
//     Routine MemoryGame::ShowCards(int count)
//     {
//         for (int i = 0; i < count; ++i) {
//             WAIT(cards[i]->Turn(true));          // another routine, to its end
//             WAIT(Seconds(0.3f));
//         }
//         WAIT(When([&] { return isVoiceDone; }));
//     }
//     Start(ShowCards(4));                         // runs to its first wait inside this call
//
// It ends when the object whose component started it is hidden or destroyed, and a part of it ends when the object
// whose method that part is goes. Parameters are taken by value. What is waited for is always written inside WAIT, but
// for things with a result, which get a name:  Request answer = Get(url);  co_await answer;
#define WAIT(...)                                                                                                      \
    switch (auto wait_ = __VA_ARGS__; 0)                                                                               \
    default:                                                                                                           \
        co_await wait_

struct NextFrame { };
struct EndOfFrame { }; // After drawing: the frame can be read as a picture.
struct Seconds {       // of game time
    explicit Seconds(float seconds)
        : seconds(seconds)
    {
    }
    float seconds;
};
struct RealSeconds {
    explicit RealSeconds(float seconds)
        : seconds(seconds)
    {
    }
    float seconds;
};
template <class F> struct When { // Asked once a frame, from the next one on
    explicit When(F isSo)
        : isSo(std::move(isSo))
    {
    }
    bool IsDone() const { return isSo(); }
    F isSo;
};
template <class F> struct While {
    explicit While(F isSo)
        : isSo(std::move(isSo))
    {
    }
    bool IsDone() const { return !isSo(); }
    F isSo;
};

// Names a started routine, so that it can be stopped. Harmless once it has ended.
struct RoutineRef {
    uint32_t place = 0, age = 0;
    bool IsRunning() const;
};

class [[nodiscard]] Routine {
public:
    struct Promise;
    using Handle = std::coroutine_handle<Promise>;

    Routine(Routine&& other) noexcept
        : handle(std::exchange(other.handle, nullptr))
    {
    }
    ~Routine();

private:
    friend struct Promise;
    friend struct Strand;
    explicit Routine(Handle handle)
        : handle(handle)
    {
    }
    Handle handle;
};

struct Routine::Promise {
    // g++ 12 finds no conversion to the root's type here, so the object comes as what it is.
    template <class C, class... A> explicit Promise(C& self, A&...)
        : self(RootOf(self))
    {
    }
    static Thing* RootOf(const Thing& thing) { return const_cast<Thing*>(&thing); }
    static void* operator new(size_t size);
    static void operator delete(void* frame, size_t size);

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() { }
    void unhandled_exception() { failure = std::current_exception(); }

    // What a routine waits for. A thing without a name would be gone, or twice destroyed, before the wait ends.
    struct Resume {
        Promise* promise = nullptr;
        bool await_ready() const { return false; }
        void await_suspend(Handle) const { }
        void await_resume() const
        {
            if (promise && promise->innerFailure)
                std::rethrow_exception(std::exchange(promise->innerFailure, nullptr));
        }
    };
    template <class T> Resume await_transform(T&&) = delete;
    Resume await_transform(NextFrame&) { return Wait(Frame); }
    Resume await_transform(EndOfFrame&) { return Wait(FrameEnd); }
    Resume await_transform(Seconds& wait) { return Wait(Time, Clock::now + wait.seconds); }
    Resume await_transform(RealSeconds& wait) { return Wait(RealTime, Clock::real + wait.seconds); }
    Resume await_transform(Routine& inner);
    Resume await_transform(RoutineRef& begun); // goes on as a part of this one
    template <class T>
    requires requires(const T& thing)
    {
        {
            thing.IsDone()
            } -> std::convertible_to<bool>;
    }
    Resume await_transform(T& thing)
    {
        what = &thing;
        isDone = [](const void* thing) { return bool(static_cast<const T*>(thing)->IsDone()); };
        return Wait(Answer);
    }

    enum Kind : uint8_t { None, Frame, FrameEnd, Time, RealTime, Answer };
    Resume Wait(Kind kind, double until = 0)
    {
        waitsFor = kind;
        this->until = until;
        since = Clock::frame;
        return {};
    }

    Ref<Thing> self;          // Whose method it is
    Promise* outer = nullptr; // Who waits for its end
    Promise* inner = nullptr;
    Kind waitsFor = None;
    long since = 0;
    double until = 0;
    const void* what = nullptr;
    bool (*isDone)(const void*) = nullptr;
    std::exception_ptr failure, innerFailure;
};

struct Routines {         // Called by the scene's frame.
    static double Rest(); // the seconds until the next one may go on
    static void Run();    // those whose time has come
    // Runs a part of the running routine to its first wait; that one then waits for it. Throws what the part throws.
    static RoutineRef Begin(Routine part);
    static bool AwaitEndOfFrame(); // any of them
    static void RunEndOfFrame();
    static void Tidy(); // ends those of hidden and destroyed objects, before the objects' memory goes
};

template <class C> constexpr bool isThing = std::is_convertible_v<std::remove_cvref_t<C>*, Thing*>;
template <class T> constexpr bool isKept =
    !std::is_reference_v<T> && !std::is_pointer_v<T> && !std::is_same_v<T, std::string_view>;
template <class T, size_t N> constexpr bool isKept<std::span<T, N>> = false;

template <class C, class... A> struct std::coroutine_traits<Routine, C, A...> {
    static_assert(isThing<C>, "a routine is a method of a component or of a class with the common root");
    static_assert((isKept<A> && ...), "a routine takes its parameters by value");
    using promise_type = Routine::Promise;
};
