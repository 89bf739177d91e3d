#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "widgets/ShapedImages.h"

class BrokenLineDiagram;

// A mark on the line, with its value
class BrokenLineSelectItem : public Component {
public:
    FIELDS(brokenLineDiagram, tip, round, valueTxt, tipTxt, img, rect)
    METHODS(SetRate, GetYFromTexture)

    void Init(float value, float ratioX, float ratioY); // there on the picture
    void SetRate(float value);                          // where the curve stands at so many percent
    // How far up the column of a picture is filled
    static float GetYFromTexture(const Pixels& picture, float x, float width, float height);

    Ref<BrokenLineDiagram> brokenLineDiagram;
    Ref<Object> tip, round;
    Ref<Label> valueTxt, tipTxt;
    Ref<Picture> img; // The mark lies over it; its parent begins at that picture's lower left corner.
    Ref<Object> rect; // itself, when nothing else is said
};

// Values as a line with marks on it:
//     chart->values = { 20, 35, 50 };      chart->CreateDiagram(chart->values);    // each with its value
//     chart->values = bellCurve;           chart->CreateDiagram("85");             // one mark, at 85 %
// It is drawn at the end of the frame, if it is seen then.
class BrokenLineDiagram : public Component {
public:
    FIELDS(
        values, lineImg, SelectLineParent, selectLine, listLine, lineRateStr, lineRateList, axisYMin, axisYMax, isCurve)
    METHODS(CreateBottomLine, CreateSelectLine, CreatePoint, ClearBrokenLineSelectItem)

    void CreateDiagram(std::string rate);
    void CreateDiagram(std::vector<float> labels);
    void CreateBottomLine();
    void CreateSelectLine();
    Ref<BrokenLineSelectItem> CreatePoint();
    void ClearBrokenLineSelectItem();

    std::vector<float> values;
    Ref<BrokenLineImage> lineImg;
    Ref<Object> SelectLineParent;
    Ref<BrokenLineSelectItem> selectLine; // is copied for each mark
    std::vector<Ref<BrokenLineSelectItem>> listLine;
    std::string lineRateStr;
    std::vector<float> lineRateList;
    float axisYMin = 0, axisYMax = 0; // at the picture's lower and upper edge
    bool isCurve = false;             // bends through the values

private:
    Routine DrawLater();
};

// Lets the area of the BrokenLineImage beside it grow up from the ground.
class ProgressItemAnim : public Component {
public:
    FIELDS(speed)
    METHODS(Play)
    void Play();

    float speed = 0.01f; // 60 times a second, of 1

private:
    Routine Rise();
};
