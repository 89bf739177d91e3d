#pragma once
#include "stage/Log.h"
#include "stage/Ref.h"
#include <functional>
#include <memory>
#include <ranges>
#include <stdexcept>
#include <vector>

namespace Orix::CoreModule {

// Keeps what is not needed now and hands it out again, the last one first. T is a Ref, a pointer or a movable value.
template <class T> class ObjectPool {
public:
    using Creator = std::function<T()>;
    using Hook = std::function<void(T&)>;

    explicit ObjectPool(Creator instanceCreator, Hook onGet = {}, Hook onRelease = {})
        : _instanceCreator(std::move(instanceCreator))
        , _onGet(std::move(onGet))
        , _onRelease(std::move(onRelease))
    {
        if (!_instanceCreator)
            throw std::invalid_argument("instanceCreator");
    }

    T Get()
    {
        T element = _stack.empty() ? _instanceCreator() : std::move(_stack.back());
        if (!_stack.empty())
            _stack.pop_back();
        if (_onGet)
            _onGet(element);
        return element;
    }

    void Release(T element)
    {
        if (IsIdle(element)) { // Two users would get it.
            WriteLog(LogKind::Error, "Internal error. Trying to destroy object that is already released to pool.");
            return;
        }
        if (_onRelease)
            _onRelease(element);
        _stack.push_back(std::move(element));
    }
    void Release(std::vector<T> elements)
    {
        for (T& element : elements)
            Release(std::move(element));
    }

    void Clear() { _stack.clear(); }

    std::size_t Count() const { return _stack.size(); }
    auto begin() const { return _stack.rbegin(); }
    auto end() const { return _stack.rend(); }

private:
    bool IsIdle(const T& element) const
    {
        if constexpr (std::is_pointer_v<T> || std::is_base_of_v<RefBase, T>)
            return std::ranges::find(_stack, element) != _stack.end();
        else
            return false; // A value given back is another one each time.
    }

    std::vector<T> _stack;
    Creator _instanceCreator;
    Hook _onGet, _onRelease;
};

// Lists for a moment, without a new allocation each time:
//     std::vector<Vec3> points = ListPool<Vec3>::Get();  …  ListPool<Vec3>::Release(std::move(points));
template <class T> class ListPool {
public:
    static std::vector<T> Get() { return Pool.Get(); }
    static void Release(std::vector<T> list) { Pool.Release(std::move(list)); }
    static void Clear() { Pool.Clear(); }

private:
    using List = std::vector<T>;
    static inline ObjectPool<List> Pool { [] { return List(); }, {}, [](List& list) { list.clear(); } };
};

}

namespace UiExtend {

// The same, and it counts what it made.
template <class T> class ObjectPool {
public:
    using Hook = std::function<void(T&)>;

    explicit ObjectPool(Hook actionOnGet = {}, Hook actionOnRelease = {})
        : pool([this] { return ++countAll, T(); }, std::move(actionOnGet), std::move(actionOnRelease))
    {
    }
    ObjectPool(const ObjectPool&) = delete;

    T Get() { return pool.Get(); }
    void Release(T element) { pool.Release(std::move(element)); }

    int CountAll() const { return countAll; }
    int CountActive() const { return countAll - CountInactive(); }
    int CountInactive() const { return int(pool.Count()); }

private:
    int countAll = 0;
    Orix::CoreModule::ObjectPool<T> pool;
};

template <class T> using ListPool = Orix::CoreModule::ListPool<T>;

}
