#pragma once
#include "games/fireflies/Firefly.h"
#include "games/fireflies/FireflyBoard.h"
#include "stage/Control.h"
#include "stage/Label.h"

// Fireflies glow one after another, and the child taps them in that order.
class FirefliesGame : public Component {
public:
    FIELDS(fireflies, rounds, task, result, stars, again, back)
    void Started() override;

private:
    Routine Play();
    void Say(std::string_view words, std::string_view voice);
    void OnTapped(int firefly);

    std::vector<Ref<Firefly>> fireflies;
    std::vector<int> rounds; // how many glow in each
    Ref<Label> task;
    Ref<Object> result;
    std::vector<Ref<Object>> stars;
    Ref<Button> again, back;
    FireflyBoard board;
    int mistakes = 0;
};
