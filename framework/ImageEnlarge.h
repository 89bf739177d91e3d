#pragma once
#include "framework/Node.h"
#include "stage/Picture.h"

// A picture that a tap shows large:  Picture sprite=./map  ImageEnlarge
class ImageEnlarge : public Component {
public:
    FIELDS(commonSize)
    void Created() override;

private:
    float commonSize = 500; // the longer side there
};

// Shows one picture over everything. Two fingers make it larger, a tap closes it.
class ImageEnlargeNode : public Node {
public:
    FIELDS(targetImg, scaleRatio)
    METHODS(OpenImageEnlargeNode)
    STATE(lastSpace, isPinched)

    static void OpenImageEnlargeNode(Sprite sprite, float size);
    void Init() override;
    void IntoOutLine() override; // It needs no network.
    void Update() override;

private:
    Ref<Picture> targetImg;
    Vec3 scaleRatio { 0.001f, 0.001f, 0.001f }; // for each point that the fingers go apart
    float lastSpace = 0;                        // between the fingers; 0: there are not two
    bool isPinched = false;                     // since the last time that no finger was there
};
