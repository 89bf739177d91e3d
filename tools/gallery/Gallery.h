#pragma once
#include "stage/Picture.h"
#include "stage/ScrollView.h"

// What the stage offers, page by page. The scene behind changes with the page.
class Gallery : public Component {
public:
    FIELDS(view, pages, scenes, dots)

    void Started() override;
    void AfterUpdate() override;
    void TurnTo(int page);

private:
    void OnLetGo();
    void Arrange();
    float Place() const; // 0: the first page, 0.5: half-way to the second

    Ref<ScrollView> view;
    std::vector<Ref<Object>> pages, scenes;
    std::vector<Ref<Picture>> dots;
    int current = 0;
    Vec2 arrangedFor;
    float shown = -1; // the place for which scenes and dots stand
};
