#pragma once
#include "games/teaching/BaseTeachingStep.h"

class Game1Teaching : public BaseTeaching { };

// What the steps of both tutorials share
class Game1Step : public BaseTeachingStep {
protected:
    void Listen(std::string_view voice);       // then it goes on; at a tap at once
    void Finish(Ref<CommonAnimationNew> tile); // The right tile was tapped: it hops, and the stars come.
    static void TellWrong(Ref<CommonAnimationNew> wrongAnim);
};

// ---- Level 1: the tile without a twin ----
class Game1Step1 : public Game1Step {
public:
    void Started() override { Listen("Game1_1"); }
};

class Game1Step2 : public Game1Step {
public:
    void Started() override { Listen("Game1_2"); }
};

class Game1Step3 : public Game1Step {
public:
    FIELDS(Item, CommonCa, Finger, isClick)
    void Started() override;
    void ItemClick(Ref<Object> tapped);

private:
    void LetTap();

    Ref<Object> Item, Finger;
    Ref<CommonAnimationNew> CommonCa;
    bool isClick = true; // The tile was not found yet.
};

// ---- Level 2: turned tiles are twins, too ----
class Game1_2Step1 : public Game1Step {
public:
    void Started() override;
};

class Game1_2Step2 : public Game1Step {
public:
    FIELDS(item, item1, item2, rightAnim, wrongAnim, isClick)
    void Started() override;
    void ItemClick(Ref<Object> tapped);
    void WrongClick(Ref<Object> tapped);

private:
    Ref<Object> item, item1, item2; // the right one, and twins
    Ref<CommonAnimationNew> rightAnim, wrongAnim;
    bool isClick = true;
};

class Game1_2Step3 : public Game1Step {
public:
    FIELDS(item, item1, item2, CommonCa, wrongAnim, isClick)
    void Started() override;
    void ItemClick(Ref<Object> tapped);
    void WrongClick(Ref<Object> tapped);

private:
    Ref<Object> item, item1, item2;
    Ref<CommonAnimationNew> CommonCa, wrongAnim;
    bool isClick = true;
};
