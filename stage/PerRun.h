#pragma once
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

// A static field that goes back to its first value when the app ends, so that a script can start it again in the same
// process:  static inline PerRun<int> opened { 0 };   ++*opened;
class PerRunBase {
public:
    static void EndAll(); // newest first

protected:
    PerRunBase();
    virtual ~PerRunBase();
    virtual void End() = 0;

private:
    PerRunBase* older;
};

template <class T> class PerRun final : PerRunBase {
public:
    PerRun() = default;
    explicit PerRun(std::function<T()> make)
        : make(std::move(make))
        , value(this->make())
    {
    }
    explicit PerRun(const T& first) requires std::is_copy_constructible_v<T> : make([first] { return first; }),
                                                                               value(first)
    {
    }

    T& operator*() { return value; }
    T* operator->() { return &value; }
    operator T&() { return value; }
    PerRun& operator=(T other)
    {
        value = std::move(other);
        return *this;
    }

private:
    void End() override
    {
        if (make) {
            value = make();
        } else { // Also for what can neither be copied nor moved
            std::destroy_at(&value);
            std::construct_at(&value);
        }
    }
    std::function<T()> make;
    T value {};
};
