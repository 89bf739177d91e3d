#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// 亮亮 in the suit that the child wears:  Figure use=Controls/Figure
class DressedFigure : public Component {
public:
    FIELDS(Suits, DefaultSuit)
    METHODS(Wear, AnimPlay, SuitIds)

    void Started() override;
    void Wear(std::string_view suitId); // to see another one; none of them: as it is
    void AnimPlay();                    // greets a tap

    static std::vector<int> SuitIds(); // in the order of the table, like `Suits`

private:
    std::vector<Ref<Object>> Suits;
    Ref<Object> DefaultSuit;
};
