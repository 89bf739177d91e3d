#pragma once
#include "stage/Log.h"
#include "stage/Ref.h"
#include <algorithm>
#include <functional>
#include <vector>

// What others can be told of. A handler names its owner first and ends with it:
//
//     button->onClick.Add<&Tile::OnClick>(this);          // once for each object and method, in order
//     button->onClick.Set<&Tile::OnClick>(this);          // in place of all others
//     button->onClick.Add(this, [this] { Close(); });     // can only be taken away with RemoveAll(this)
template <class... A> class Event {
public:
    template <auto method, class T> void Add(T* owner)
    {
        for (const Handler& handler : handlers)
            if (handler.key == &keyOf<method> && handler.owner == Ref<Thing>(owner))
                return;
        handlers.push_back({ owner, &keyOf<method>, [owner](A... args) { Call<method>(owner, args...); } });
    }
    template <class T> void Add(T* owner, std::function<void(A...)> call)
    {
        Free();   // Else an event that never comes would keep those of all screens that ever were.
        if (call) // A module may have none.
            handlers.push_back({ owner, nullptr, std::move(call) });
    }
    template <auto method, class T> void Set(T* owner)
    {
        Clear();
        Add<method>(owner);
    }
    template <class T> void Set(T* owner, std::function<void(A...)> call)
    {
        Clear();
        Add(owner, std::move(call));
    }
    template <auto method, class T> void Remove(T* owner)
    {
        for (Handler& handler : handlers)
            if (handler.key == &keyOf<method> && handler.owner == Ref<Thing>(owner))
                handler.owner = nullptr;
        Free();
    }
    void RemoveAll(const Thing* owner)
    {
        for (Handler& handler : handlers)
            if (handler.owner.Raw() == owner)
                handler.owner = nullptr;
        Free();
    }
    void Clear()
    {
        for (Handler& handler : handlers)
            handler.owner = nullptr;
        Free();
    }
    bool IsEmpty() const
    {
        return std::none_of(handlers.begin(), handlers.end(), [](const Handler& h) { return bool(h.owner); });
    }

    // Handlers may add and remove handlers, this event's own too; what is added now is first told the next time.
    void operator()(A... args)
    {
        if (handlers.empty())
            return;
        ++running;
        struct End {
            Event& event;
            ~End()
            {
                --event.running;
                event.Free();
            }
        } end { *this };
        for (size_t i = 0, count = handlers.size(); i < count; ++i) {
            if (!handlers[i].owner)
                continue;
            const auto call = handlers[i].call; // The list may move while it runs.
            try {
                call(args...);
            } catch (...) { // One that fails does not keep the others from hearing.
                LogCaught(handlers[i].owner.Raw());
            }
        }
    }

private:
    template <auto> static constexpr char keyOf = 0;
    template <auto method, class T> static void Call(T* owner, A... args)
    {
        if constexpr (std::is_invocable_v<decltype(method), T*, A...>)
            (owner->*method)(args...);
        else
            (owner->*method)(); // Whoever wants to know only that it happened takes no arguments.
    }
    struct Handler {
        Ref<Thing> owner;
        const char* key;
        std::function<void(A...)> call;
    };
    // What handlers without an owner hold goes now; while the event runs, at its end.
    void Free()
    {
        const auto isOver = [](const Handler& handler) { return !handler.owner; };
        if (running || std::none_of(handlers.begin(), handlers.end(), isOver))
            return;
        std::vector<Handler> gone; // What ends with them may come back to this event.
        for (Handler& handler : handlers)
            if (isOver(handler))
                gone.push_back(std::move(handler));
        std::erase_if(handlers, isOver);
    }

    std::vector<Handler> handlers;
    int running = 0;
};
