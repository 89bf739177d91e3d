#pragma once
#include "games/game21/Game21Controller.h"
#include "stage/Picture.h"

class Particles;

// A pot on its fire, with the button below it. It sleeps until it is chosen, and laughs when its dish is done.
class Game21PenItem : public Component {
public:
    FIELDS(body, open, closed, done, burnt, soup, foods, flame, glow, shine, timeImage, btnFire, fire, off, serve, bin,
        smoke, cleanAnim, normalColor, successColor, soot)
    METHODS(Show, SetProgress, Scorch, AddFood, ClearPen, Hop)
    STATE(isCooking)

    void Show(const Game21Controller::Pen& pen, bool isSelected); // as it is now
    void SetProgress(float part);                                 // how far its dish is cooked
    void Scorch(float part);                                      // How far a dish that is done has burnt
    void AddFood(const Sprite& food, Ref<Object> from);           // It falls in.
    void ClearPen();                                              // Soap washes it.
    void Hop();
    void Update() override;

    Ref<Picture> body;
    Ref<Object> btnFire; // the button, with room around it

private:
    Sprite open, closed, done, burnt;
    Ref<Picture> soup, timeImage; // both come while it cooks
    Ref<Object> foods, flame, glow, shine, cleanAnim;
    Ref<Object> fire, off, serve, bin; // what the button is
    Ref<Particles> smoke;
    Color normalColor, successColor; // of timeImage
    Color soot;
    bool isCooking = false;
};
