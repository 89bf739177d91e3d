#pragma once
#include "stage/Component.h"
#include "stage/Sprite.h"

class CameraDevice;

// Shows on the picture beside it what a camera sees:   View size=480,640  Picture Camera isFront=yes
//
// It sees while it is shown and the app is there. Its picture stands upright; that of the front camera is mirrored, as
// one knows oneself.
class Camera : public Component {
public:
    FIELDS(isFront)
    METHODS(Sees, SetFront, Count, IsFront)

    static int Count(); // how many there are; 0: none, or none that the app may use
    bool Sees() const { return bool(seen); }
    bool IsFront() const { return isFront; }
    void SetFront(bool front); // With a single camera both are the same.

    Camera();
    ~Camera() override;
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Update() override;
    void Changed() override;

    // For scripts: there is a further camera, which sees this. The first looks away from the child, the last at it.
    // Nothing: another program holds it.
    static void Feed(Pixels sees, int turned = 0); // by so many degrees clockwise, as it lies in a phone

private:
    void Show(Pixels pixels, int turned);

    bool isFront = true, isAway = false; // the whole app, in the background
    std::unique_ptr<CameraDevice> device;
    Ref<Texture> seen;
};
