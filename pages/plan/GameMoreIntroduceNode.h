#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "widgets/GradientColor.h"

class CampGame;
namespace protocol {
enum TrainingCampEnum : int;
}

// What a training camp is, with one button into it
class GameMoreIntroduceNode : public Node {
public:
    FIELDS(btnPlay, counts, bgColorTop, bgColorBottom, gradientColor, games)
    METHODS(OpenNode, InitBg)

    static void OpenNode(protocol::TrainingCampEnum camp);

    void Init() override;

private:
    void InitBg();

    Ref<Object> btnPlay;
    std::vector<Ref<Object>> counts; // by camp
    std::vector<Color> bgColorTop, bgColorBottom;
    Ref<UiEffect::GradientColor> gradientColor;
    std::vector<Ref<CampGame>> games; // some that are played there
};
