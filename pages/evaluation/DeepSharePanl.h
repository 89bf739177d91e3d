#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Picture.h"

class BrokenLineDiagram;
namespace protocol {
class RequestUserSurveyReport_S2C;
}

// A report as a card, of which a picture is shared. It is seen only while that is made.
class DeepSharePanl : public Component {
public:
    FIELDS(headIcon, nameTxt, sorceTxt, timeTxt, rightNumTxt, shareBroken, card)
    METHODS(Share, SetData, CreateBroken)

    void Share(const protocol::RequestUserSurveyReport_S2C& report);

private:
    void SetData(const protocol::RequestUserSurveyReport_S2C& report);
    void CreateBroken(const std::string& progress); // the part of right answers: "0.85"
    Routine TakePicture();

    Ref<Picture> headIcon;
    Ref<Label> nameTxt, sorceTxt, timeTxt, rightNumTxt;
    Ref<BrokenLineDiagram> shareBroken;
    Ref<Object> card; // with all that the picture shall show
};
