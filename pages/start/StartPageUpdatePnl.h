#pragma once
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Sprite.h"

class Picture;

// Tells why the server rests, as the publisher wrote it: lines and pictures.
class StartPageUpdatePnl : public Component {
public:
    FIELDS(contentTxtPf, imagePf, contentParent, btnUpdate, btnClose, contentDefaultWidth, panel)
    METHODS(Show, LoadTextContent)

    // [{ "type": "1", "value": "…" }, …]. False: it says nothing.
    bool Show(std::string_view updateContent);
    void Started() override;

private:
    void LoadTextContent(const std::string& content, std::string_view type);
    void Fit();

    Ref<Label> contentTxtPf;
    Ref<Picture> imagePf;
    Ref<Object> contentParent, btnUpdate, btnClose;
    Ref<Object> panel; // as high as its content, which scrolls when it is too long
    float contentDefaultWidth = 720;
};
