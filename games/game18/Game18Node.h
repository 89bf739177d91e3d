#pragma once
#include "games/framework/GameOf.h"
#include "games/game18/Game18Answer.h"
#include "games/game18/Game18Conveyor.h"

// Cakes ride into the ovens. How many were there?
class Game18Node : public GameOf<Game18Round> {
public:
    FIELDS(Controller, Conveyors, observationPanel, conveyorContainer, conveyorTemplate, topTimeHint, topTimeHintFill,
        answer, btn, watching, counting, adding)
    METHODS(GenerateConveyors, AskNext, Say, OnClick)
    STATE(observing, asked, voice)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    void RoundOver() override;
    void SaySentence() override; // or what is asked now
    bool IsRoundOver(bool isRightAction) override;
    std::string GetDepValue() override;

private:
    void GenerateConveyors();
    Routine Observe();
    void AskNext();
    void Say(std::string line);
    void OnClick(Ref<Game18Opinion> opinion);

    Game18Controller Controller;
    Ref<Object> observationPanel, conveyorContainer, conveyorTemplate;
    Ref<Object> topTimeHint; // how long there is still something to see
    Ref<Picture> topTimeHintFill;
    Ref<Game18Answer> answer;
    Ref<Object> btn; // says again what is wanted
    std::string watching, counting,
        adding; // in 亮亮's bubble, while cakes ride, and when one or all ovens are asked for

    std::vector<Ref<Game18Conveyor>> Conveyors;
    RoutineRef observing;
    size_t asked = 0; // questions
    std::string voice;
};
