#pragma once
#include "framework/BundleManager.h"
#include "framework/Node.h"
#include "pages/assessments/TestModels.h"

namespace protocol {
class Msg_S2C;
}

// All assessments, and the one that is looked at
struct TestManager {
    static const std::vector<Tests::Model>& Models();
    static const Tests::Model* GetModel(int id); // nullptr: there is none
    static std::vector<int> ByParticipants();    // their numbers, the one that most have taken first
    static Sprite Picture(const std::string& name);

    static void RequestTestDetail(int testID); // leads to its own screen
    static void OpenDetail(int testID, const protocol::Msg_S2C& answer);
    static void DoTest(); // takes the one that is looked at

    static inline PerRun<const Tests::Model*> CurrentModel { nullptr };
    static const Tests::Model& Current();          // throws when none was chosen
    static void Refuse(Node& screen);              // that is about an assessment, and there is none
    static inline PerRun<int> ReportQueryID { 0 }; // the server's number of the report that is shown; 0: none

    static void KeepParticipants(const protocol::Msg_S2C& list); // as the server told them

private:
    static inline PerRun<std::vector<Tests::Model>> models;
};

// Takes the colour of the assessment, or one on the way from there to another colour.
class MainColorSubscriber : public Component {
public:
    FIELDS(alpha, t, target, lerpR, lerpG, lerpB, isOutline)
    METHODS(SetColor, SetAll)
    virtual void SetColor(Color main);
    static void SetAll(const Object& screen, Color main); // below it, also where it is hidden

private:
    float alpha = 1, t = 0;
    Color target;
    bool lerpR = true, lerpG = true, lerpB = true; // which of its channels go there
    bool isOutline = false;                        // of a text
};
