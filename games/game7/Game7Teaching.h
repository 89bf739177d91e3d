#pragma once
#include "games/game7/Game7GamePnl.h"
#include "games/teaching/BaseTeachingStep.h"

// Played on a board on which a single numeral is missing. Who finds it earlier need not hear the rest.
class Game7Teaching : public BaseTeaching {
public:
    FIELDS(gamePnl, colors, numerals, gap)
    void Started() override;

    Ref<Game7GamePnl> gamePnl;
    int gap = 0; // the cell

private:
    std::vector<int> colors, numerals;
};

class Game7Step : public BaseTeachingStep {
public:
    FIELDS(hint)
    void Disabled() override;

protected:
    Game7Teaching& Tutorial() const { return static_cast<Game7Teaching&>(*teaching); }
    Ref<Object> hint; // the hand
};

// One colour after the other lights up.
class Game7Step1 : public Game7Step {
public:
    FIELDS(wireframes)
    void Started() override;
    void Disabled() override;

private:
    Routine LoopPlayCa();
    std::vector<Ref<Object>> wireframes;
};

// The child taps the empty cell.
class Game7Step2 : public Game7Step {
public:
    void Started() override;
};

class Game7Step3 : public Game7Step {
public:
    void Started() override;
};

// It chooses the numeral that fits.
class Game7Step4 : public Game7Step {
public:
    void Started() override;
};
