#pragma once
#include "games/game18/Game18Cake.h"
#include "games/game18/Game18Controller.h"
#include "stage/Event.h"

// An oven, and the belt that brings its cakes.
class Game18Conveyor : public Component {
public:
    FIELDS(belt, cakeTemplate, cakeContainer, oven, definedOvenTextures, bakingTextures)
    METHODS(Show, Run, Bake, Cakes, onEaten)
    STATE(line, sent, cakes, speed, time)

    void Show(int line, const std::vector<Game18Sent>& cakes); // It stands still.
    void Run(float moveTime);                                  // seconds from one edge of the screen to the other
    void Bake();                                               // Its oven beams: nothing more comes.
    void Update() override;

    const std::vector<Ref<Game18Cake>>& Cakes() const { return cakes; }
    Event<int> onEaten; // the place of a cake in its row

private:
    Ref<Object> belt, cakeTemplate, cakeContainer;
    Ref<Picture> oven;
    std::vector<Sprite> definedOvenTextures, bakingTextures;

    int line = 0;
    std::vector<Game18Sent> sent;
    std::vector<Ref<Game18Cake>> cakes;
    float speed = 0, time = 0;
};
