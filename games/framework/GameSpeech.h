#pragma once
#include "stage/Object.h"
#include "stage/Routine.h"

class SingleGameBase;
class Sound;

// What is said in a game besides its answers: the sentence that tells what it wants, what each round adds to that, and
// what 亮亮 explains. One voice at a time. Games call their own SaySentence, Explain … (SingleGameBase.h).
class GameSpeech : public Component {
public:
    enum What { Sentence, OnlyAdded }; // The sentence brings along what the round adds.

    void Init(Ref<SingleGameBase> of);
    void Update() override;

    void Say(What what);
    void Hush(); // whichever it was
    bool IsSpeaking() const;
    void SayAgain(); // what stands in 亮亮's bubble, at a tap there

    void Explain(std::string_view name, std::string_view textId, std::function<bool()> isOver);
    void EndExplanation();
    void Forget(std::string_view name) { std::erase(explained, name); }

    Ref<Sound> voice, explanation;

private:
    Routine Speak(What what);
    void Play(Ref<Sound> sound, std::string_view name);
    Routine ExplainLater(std::string name, std::string textId, std::function<bool()> isOver);

    Ref<SingleGameBase> game;
    RoutineRef speaking;
    struct Explanation {
        std::function<bool()> isOver;
        int round, rightCount; // when it began
    };
    std::optional<Explanation> explaining;
    std::vector<std::string> explained;
};
