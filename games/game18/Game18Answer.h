#pragma once
#include "games/game18/Game18Cake.h"
#include "games/game18/Game18Controller.h"
#include "stage/Event.h"

class CommonAnimationNew;
class Label;

enum class Game18OpinionType { Normal, Correct, Incorrect };
CHOICES(Game18OpinionType, Normal, Correct, Incorrect)

// A number to choose.
class Game18Opinion : public Component {
public:
    FIELDS(roundRectangleImage, text, dots, definedDots, definedNormalColor, definedCorrectColor, definedIncorrectColor,
        Clickable, IsAnswer)
    METHODS(Show, SetType)

    void Show(int number, bool isAnswer, float side, bool hasDots);
    void SetType(Game18OpinionType type);

    bool Clickable = true, IsAnswer = false;

private:
    Ref<Picture> roundRectangleImage; // its edge
    Ref<Label> text;
    Ref<Picture> dots;               // as many as the number says, for who does not read it yet
    std::vector<Sprite> definedDots; // from one on
    Color definedNormalColor, definedCorrectColor, definedIncorrectColor;
};

struct Game18Name { // what an oven is called
    FIELDS(plate, outline, text, voice)
    Sprite plate;
    Color outline;
    std::string text, voice;
};

// The panel that asks how many cakes there were.
class Game18Answer : public Component {
public:
    FIELDS(slide, ovens, definedNames, plate, ovenSpecifiedText, Question1, Question2, answerSpecifiedCake,
        opinionContainer, opinionTemplate, proof)
    METHODS(Show, Leave, CountOut, ShowCake, Voice, CakeCount, onClick)

    void Show(const Game18Question& question, int lines, bool hasDots);
    void Leave();
    // The cakes come out of the ovens again and are counted, each after so many seconds: how long that takes
    float CountOut(int count, float each);
    std::string Voice(const Game18Question& question, int lines) const; // With a single oven it needs no name.
    void ShowCake();                                                    // It hops: This one was asked for.
    int CakeCount() const { return answerSpecifiedCake->Kinds(); }

    static constexpr float sliding = 0.4f;
    Event<Ref<Game18Opinion>> onClick;

private:
    void ShowOvens(int oven, int lines);

    Ref<CommonAnimationNew> slide; // Its first way brings it, the second one takes it away.
    std::vector<Ref<Object>> ovens;
    std::vector<Game18Name> definedNames;
    Ref<Picture> plate;
    Ref<Label> ovenSpecifiedText;
    Ref<Object> Question1, Question2; // about one oven, and about all
    Ref<Game18Cake> answerSpecifiedCake;
    Ref<Object> opinionContainer, opinionTemplate;
    Ref<Object> proof; // where they lie then
};
