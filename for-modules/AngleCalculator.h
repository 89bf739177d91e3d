#pragma once
#include "stage/Label.h"
#include "stage/Toggle.h"
#include <array>

// For developers: which angles four points on a circle have, by where one begins to count and which way round.
class AngleCalculator : public Component {
public:
    static constexpr int PointCount = 4; // right, bottom, left, top

    struct KeyPoint { // Each shows two angles, since one of them is both 0 and 360.
        FIELDS(_textS0, _textS1, _textO0, _textO1)
        STATE(_angleS0, _angleS1, _angleO0, _angleO1)
        Ref<Label> _textS0, _textS1, _textO0, _textO1;
        float _angleS0 = 0, _angleS1 = 0, _angleO0 = 0, _angleO1 = 0;
    };
    FIELDS(keyPoints, origins, standardClockwise, operationClockwise, add90, add180, subtract90, subtract180, reset,
        standardWay, operationWay, debugText)
    STATE(PointOrderStandard, PointOrderOperation)

    void Started() override;

private:
    using Order = std::array<int, PointCount>;
    void ShowStandard();
    void Reset();
    void Add(int offset);
    void ShowOperation(KeyPoint& point, float angle);

    std::vector<KeyPoint> keyPoints;
    std::vector<Ref<Toggle>> origins; // for each point: the standard angles begin there
    Ref<Toggle> standardClockwise, operationClockwise;
    Ref<Button> add90, add180, subtract90, subtract180, reset;
    Ref<Label> standardWay, operationWay;
    Ref<Label> debugText; // what was added since the last reset: "+90-180"
    Order PointOrderStandard { 0, 1, 2, 3 }, PointOrderOperation { 0, 1, 2, 3 };
};
