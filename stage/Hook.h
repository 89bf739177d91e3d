#pragma once
#include "stage/PerRun.h"
#include <source_location>
#include <stdexcept>
#include <string>

// A call that goes up: the lower floor declares it, one file above fills it in. An empty one does nothing, and returns
// an empty value.
//     static inline Hook<void(int page)> openShop;                      // in the lower floor's header
//     static const Filler opened(Lower::openShop, [](int page) { … });  // in the screen's .cpp
// What is assigned instead holds until the run ends; nullptr empties it for so long.
template <class Signature> class Hook;

template <class Result, class... Arguments> class Hook<Result(Arguments...)> final : PerRunBase {
public:
    using Call = std::function<Result(Arguments...)>;

    Hook() = default;
    Hook(const Hook&) = delete;
    Hook& operator=(const Hook&) = delete;
    Hook& operator=(Call other)
    {
        call = std::move(other);
        return *this;
    }

    Result operator()(Arguments... arguments) const
    {
        return call ? call(std::forward<Arguments>(arguments)...) : Result();
    }
    explicit operator bool() const { return bool(call); } // for what is not shown when it leads nowhere
    const Call& Get() const { return call; }

private:
    friend struct Filler;
    void End() override { call = filled; }
    Call call, filled; // now, and at the start of each run
    std::string filler;
};

struct Filler {
    template <class Signature> Filler(Hook<Signature>& hook, std::type_identity_t<std::function<Signature>> call,
        std::source_location here = std::source_location::current())
    {
        const std::string place = here.file_name() + (":" + std::to_string(here.line()));
        if (!hook.filler.empty())
            throw std::logic_error(place + " fills a hook that " + hook.filler + " has filled");
        hook.filler = place;
        hook.call = hook.filled = std::move(call);
    }
};
