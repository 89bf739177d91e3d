/*
 * Brings a camera's frames onto the Picture of the same object. Enabled() picks the source,
 * Update() fetches a device's next frame, and Show() sets it upright and writes it into a texture
 * kept from frame to frame. Pausing and switching sides both go through Changed(), which stops and
 * starts again, so the source is chosen in Enabled() alone.
 */
#include "stage/Camera.h"
#include "stage/Object.h"
#include "stage/PerRun.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/sdl/Cameras.h"
#include <cstring>

COMPONENT(Camera, Component)

namespace {
struct FedCamera {
    Pixels sees;
    int turned;
};
}
static PerRun<std::vector<FedCamera>> fed;

void Camera::Feed(Pixels sees, int turned) { fed->push_back({ std::move(sees), turned }); }
int Camera::Count() { return int(fed->empty() ? CameraDevice::All().size() : fed->size()); }

Camera::Camera() = default;
Camera::~Camera() = default;

void Camera::Created()
{
    Scene::onPause.Add(this, [this](bool isPaused) {
        isAway = isPaused;
        Changed();
    });
}

void Camera::Enabled()
{
    if (isAway)
        return;
    // Fed pixels go before real devices. They are shown once, here; without a device Update() adds
    // nothing. An empty feed shows nothing, and still no device is opened.
    if (!fed->empty()) {
        const FedCamera& camera = isFront ? fed->back() : fed->front();
        if (camera.sees.width)
            Show(camera.sees, camera.turned);
        return;
    }
    if (const std::vector<std::string> all = CameraDevice::All(); !all.empty())
        device = CameraDevice::Open(isFront ? all.back() : all.front(), 640, 480);
}

void Camera::Disabled()
{
    device = nullptr;
    if (const Ref<Picture> picture = Find<Picture>(); picture && seen)
        picture->SetSprite({});
}

void Camera::SetFront(bool front)
{
    if (isFront == front)
        return;
    isFront = front;
    Changed();
}

void Camera::Changed()
{
    if (!IsActive())
        return;
    Disabled();
    Enabled();
}

void Camera::Update()
{
    if (std::optional<Pixels> next = device ? device->Next() : std::nullopt)
        Show(std::move(*next), 0);
}

// Turns back what was turned clockwise by quarters, and mirrors it.
static Pixels Upright(const Pixels& from, int turned, bool isMirrored)
{
    // Negative turns land in 0 to 3 too: -90 gives -1, then 3.
    const int quarters = (turned / 90 % 4 + 4) % 4;
    const bool isAcross = quarters % 2;
    Pixels to { isAcross ? from.height : from.width, isAcross ? from.width : from.height, from.rgba };
    for (int y = 0; y < to.height; ++y)
        for (int x = 0; x < to.width; ++x) {
            const int column = isMirrored ? to.width - 1 - x : x, right = from.width - 1, last = from.height - 1;
            // At 90 degrees a 640x480 frame becomes 480x640, and pixel (0, 0) of the result, if
            // not mirrored, is read from (639, 0).
            const int places[4][2] { { column, y }, { right - y, column }, { right - column, last - y },
                { y, last - column } };
            const auto& [fromX, fromY] = places[quarters];
            std::memcpy(
                &to.rgba[(size_t(y) * to.width + x) * 4], &from.rgba[(size_t(fromY) * from.width + fromX) * 4], 4);
        }
    return to;
}

void Camera::Show(Pixels pixels, int turned)
{
    if (turned || isFront)
        pixels = Upright(pixels, turned, isFront);
    const Ref<Picture> picture = Find<Picture>();
    if (!picture)
        return;
    // The old texture is written over only while the picture still shows it and the size is the
    // same; otherwise a new one is made.
    if (seen && picture->GetSprite().Page() == seen && seen->Width() == pixels.width && seen->Height() == pixels.height)
        return seen->Write(0, 0, pixels.width, pixels.height, std::move(pixels.rgba));
    auto texture = std::make_unique<Texture>(std::move(pixels));
    // Taken before the move below, which leaves `texture` null.
    seen = texture.get();
    picture->SetSprite(Sprite::Of(std::move(texture), "Camera"));
}
