#include "framework/ImageEnlarge.h"
#include "framework/InputUtils.h"
#include "framework/NodeManager.h"
#include "widgets/UiEventListener.h"

COMPONENT(ImageEnlarge, Component)
COMPONENT(ImageEnlargeNode, Node)

void ImageEnlarge::Created()
{
    Touch::On(object)->onClick.Add(this, [this](const TouchEvent&) {
        ImageEnlargeNode::OpenImageEnlargeNode(Find<Picture>()->GetSprite(), commonSize);
    });
}

void ImageEnlargeNode::OpenImageEnlargeNode(Sprite sprite, float size)
{
    HOTFIX_STATIC(sprite, size);
    if (!sprite)
        return;
    const Ref<ImageEnlargeNode> node = NodeManager::OpenFloatNode<ImageEnlargeNode>();
    if (!node)
        return;
    node->targetImg->SetSprite(sprite);
    const Vec2 own = sprite.Size();
    node->targetImg->object->SetSize(own * (size / std::max({ own.x, own.y, 1.f })));
    node->targetImg->object->SetScale(1);
}

void ImageEnlargeNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(maskLayer)->onClick.Add(this, [this](Ref<Object>) {
        if (!isPinched) // The fingers that made it larger are not meant to close it.
            Close(true);
    });
}

void ImageEnlargeNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void ImageEnlargeNode::Update()
{
    HOTFIX();
    const int fingers = InputUtils::GetTouchCount();
    isPinched = fingers > 1 || (isPinched && fingers > 0);
    if (fingers != 2) {
        lastSpace = 0;
        return;
    }
    const float space = (InputUtils::GetTouchPosition(0) - InputUtils::GetTouchPosition(1)).Length();
    if (lastSpace > 0) {
        const Vec3 scale = targetImg->object->Scale() + scaleRatio * (space - lastSpace);
        targetImg->object->SetScale({ std::clamp(scale.x, 1.f, 3.f), std::clamp(scale.y, 1.f, 3.f), 1 });
    }
    lastSpace = space;
}
