#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/ScrollView.h"

class Game33Node;

class Game33ListItem : public Component {
public:
    FIELDS(text, image, ground, painted, waiting, index)
    METHODS(Init)
    STATE(node)
    void Init(int picture);

    Ref<Game33Node> node;
    int index = 0;

private:
    Ref<Label> text;
    Ref<Picture> image, ground;
    Color painted, waiting; // of the ground
};

// All pictures in two lists, each as the child has left it.
class Game33ListPanl : public Component {
public:
    FIELDS(node, type1, type2, pages, type1btn, type2btn, type1select, type2select, typeMoreBtn, itemTemplate)
    METHODS(Open, Close, IsOpen, Refresh, Create, Clear, Select)
    STATE(items)

    void Open();
    void Close();
    bool IsOpen() const { return object->IsActive(); }
    void Refresh(int picture);

private:
    void Create(); // anew
    void Clear();
    void Select(int tab);

    Ref<Game33Node> node;
    Ref<Object> type1, type2, pages; // The pages lie beside each other.
    Ref<Object> type1btn, type2btn, type1select, type2select, typeMoreBtn, itemTemplate;
    std::vector<Ref<Game33ListItem>> items;
};
