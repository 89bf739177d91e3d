#pragma once
#include "pages/assessments/TestManager.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/ScrollView.h"

namespace protocol {
class RequestSurveyList_S2C;
}

class TestItem : public Component {
public:
    FIELDS(icon, testName, joinNum)
    METHODS(Init)
    void Init(const Tests::Model& model, int64_t count);

private:
    Ref<Picture> icon;
    Ref<Label> testName, joinNum;
};

// The tab of assessments
class TestPanel : public Component {
public:
    FIELDS(testItemTemplate, testItemContainer, scrollRect, offer, icon, recommendName, recommendNum, btnRecommend,
        loading, none)
    METHODS(IsFar, PlayUp, Request, ShowNone, Show)
    STATE(hasList, age)

    void Started() override;
    void Enabled() override;                                   // asks for the list until it has come
    bool IsFar() const { return scrollRect->Part().y < 0.5f; } // from the top
    void PlayUp();
    void Request();

private:
    void ShowNone(); // where the list did not come
    void Show(const protocol::RequestSurveyList_S2C& answer);

    Ref<TestItem> testItemTemplate;
    Ref<Object> testItemContainer, offer, btnRecommend; // offer: the recommended one
    Ref<ScrollView> scrollRect;
    Ref<Picture> icon;
    Ref<Label> recommendName, recommendNum;
    Ref<Object> loading, none; // while it is asked for, and when nothing came
    bool hasList = false;
    int age = 0; // of the child whose list it is, as an AgeType
};
