#pragma once
#include "stage/Hook.h"
#include "stage/Object.h"

// What a person sees of requests. The framework shows it; the network itself works without a screen.
namespace Signs {
inline Hook<void(float delay)> cover; // over everything: takes all touches at once, and shows itself after the delay
inline Hook<void()> uncover;
inline Hook<Ref<Object>()> onButton; // a small one where was tapped; whoever asked for it destroys it
inline Hook<void()> tryAgain;        // words for who waited in vain
inline Hook<void(std::function<void()> answered)> noNetwork;
}
