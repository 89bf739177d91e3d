#pragma once
#include "stage/HotFix.h"
#include "stage/Picture.h"

// A row of faces, drawn at random from those that the child can choose:  Faces Headicon icons=One,Two,Three
class Headicon : public Component {
public:
    FIELDS(icons)
    METHODS(Reflash)
    void Created() override { Reflash(); }
    void Reflash();

private:
    std::vector<Ref<Picture>> icons;
};
