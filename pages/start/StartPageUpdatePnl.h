#pragma once
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Sprite.h"

class Picture;

// Tells why the server rests, as the publisher wrote it: lines and pictures.
class StartPageUpdatePnl : public Component {
public:
    FIELDS(contentTxtPf, imagePf, contentParent, btnUpdate, btnClose, contentDefaultWidth)

    void Show(std::string_view updateContent); // [{ "type": "1", "value": "…" }, …]
    void Started() override;

private:
    void LoadTextContent(const std::string& content, std::string_view type);

    Ref<Label> contentTxtPf;
    Ref<Picture> imagePf;
    Ref<Object> contentParent, btnUpdate, btnClose;
    float contentDefaultWidth = 720;
};
