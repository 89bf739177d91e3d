#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class CampGame;
namespace protocol {
class Msg_S2C;
enum TrainingCampEnum : int;
}

// The report of a camp's day: how long, how many stars, which games, and a word for the parents. It ends the day.
class GameMoreResultNode : public Node {
public:
    FIELDS(games, gameCount, nulObj, gameTime, resultTime, starNum, tipText, headIcon, loading)
    METHODS(OpenNode, SetTip, Result)
    STATE(trainingCampEnum, day)

    static void OpenNode(protocol::TrainingCampEnum camp, int day, std::function<void()> then); // then: when it closes

    void Init() override;
    void RequestData() override;

    GameMoreResultNode();

private:
    void SetTip();
    void Result(const protocol::Msg_S2C& answer);

    std::vector<Ref<CampGame>> games; // four rows
    Ref<Object> gameCount, nulObj, loading;
    Ref<Label> gameTime, resultTime, starNum, tipText;
    Ref<Picture> headIcon;

    protocol::TrainingCampEnum trainingCampEnum;
    int day = 0;
};
