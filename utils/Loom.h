#pragma once
#include "stage/Component.h"

// Takes work between threads. Any thread hands over what must touch the scene; it runs on the main thread in the next
// frame, in order. What fails is logged, and the others run all the same.
class Loom : public Component {
public:
    METHODS(Initialize, Current, QueueOnMainThread)

    using Action = std::function<void()>;

    static void Initialize(); // on the main thread, once at the start; before that, actions are dropped
    static Ref<Loom> Current();

    static void QueueOnMainThread(Action action, float time = 0); // time: seconds of game time from now
    static void RunAsync(Action action);                          // on another thread; waits while maxThreads are busy

    static constexpr int maxThreads = 8;

    void Enabled() override;
    void Update() override;
    double Rests() const override;
    void Disabled() override;
};
