#pragma once
#include <vector>

enum class TapResult { Ignored, Right, Wrong };

// The rules, without a picture or a sound: fireflies are found in the order in which they glowed.
class FireflyBoard {
public:
    explicit FireflyBoard(std::vector<int> order = {});
    TapResult Tap(int firefly);
    bool IsFinished() const { return found == std::ssize(order); }

private:
    std::vector<int> order;
    int found = 0;
};
