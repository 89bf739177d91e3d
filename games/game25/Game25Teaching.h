#pragma once
#include "games/game25/Game25Shop.h"
#include "games/teaching/BaseTeachingStep.h"

class HollowOutMask;

// Something costs ￥2, and there are a five and two ones. The steps share the shop.
class Game25Teaching : public BaseTeaching {
public:
    FIELDS(shop, blackMask, finger)
    void Started() override;

    Ref<Game25Shop> shop;
    Ref<HollowOutMask> blackMask; // darkens all but what is spoken of
    Ref<Object> finger;
};

class Game25Step : public BaseTeachingStep {
public:
    FIELDS(border)
    METHODS(PointAt, Light)

protected:
    Game25Teaching& Tutorial() const { return static_cast<Game25Teaching&>(*teaching); }
    Game25Shop& Shop() const { return *Tutorial().shop; }
    void PointAt(Ref<Object> piece);
    void Light(); // what lies in the border

private:
    Ref<Object> border;
};

// What it costs, and the money that there is
class Game25Step1 : public Game25Step {
public:
    FIELDS(voice)
    void Started() override;

private:
    std::string voice;
};

// The child pays.
class Game25Step3 : public Game25Step {
public:
    METHODS(OnTapped)
    STATE(isPaid)

    void Started() override;

private:
    void OnTapped(int piece);

    bool isPaid = false;
};
