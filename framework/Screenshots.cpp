#include "framework/Screenshots.h"
#include "framework/EternalAppObject.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/Script.h"
#include <stdexcept>

static PerRun<std::vector<Ref<Object>>> leftOut;
void UIUtils::LeaveOut(Ref<Object> object) { leftOut->push_back(object); }

namespace {
// Outlives the screens that ask.
class ScreenshotTaker : public Component {
public:
    Routine Take(Rect rect, UIUtils::Taken callback)
    {
        std::vector<Ref<Object>> hidden = *leftOut;
        std::erase_if(hidden, [](const Ref<Object>& object) { return !object || !object->IsActive(); });
        SetShown(hidden, false);
        WAIT(EndOfFrame());
        Pixels picture = rect == Rect() ? Screen::Read() : Screen::Read(rect);
        SetShown(hidden, true);
        if (callback)
            callback(std::move(picture));
    }

    Routine TakeLong(Ref<Object> content, float startPosY, float sliceHeight, UIUtils::Taken callback,
        std::vector<Ref<Object>> hidden)
    {
        const Vec2 canvas = Scene::CanvasSize();
        const std::vector<float> heights =
            UIUtils::SplitHeights(content ? content->Area().Height() : canvas.y, sliceHeight, canvas.y);
        SetShown(hidden, false);
        std::vector<Pixels> slices(heights.size());
        float y = startPosY;
        for (size_t i = 0; i < heights.size(); ++i) {
            y += i ? heights[i] : 0;
            if (content)
                content->SetAt({ content->At().x, y });
            const Rect slice { canvas / -2, { canvas.x / 2, canvas.y / -2 + heights[i] } };
            WAIT(Take(slice, [&slices, i](Pixels picture) { slices[i] = std::move(picture); }));
        }
        SetShown(hidden, true);
        if (callback)
            callback(UIUtils::JointScreen(std::move(slices)));
    }

private:
    static void SetShown(const std::vector<Ref<Object>>& objects, bool isShown)
    {
        for (const Ref<Object>& object : objects)
            if (object)
                object->SetActive(isShown);
    }
};
}
COMPONENT(ScreenshotTaker, Component)

static Ref<ScreenshotTaker> Taker()
{
    return UIUtils::GetOrAddComponent<ScreenshotTaker>(EternalAppObject::Instance->object);
}

void UIUtils::PrintScreenNextFrame(Taken callback, Rect rect)
{
    TipManager::Instance()->object->Destroy();
    CameraScreenShot(std::move(callback), rect);
}

void UIUtils::CameraScreenShot(Taken callback, Rect rect)
{
    const Ref<ScreenshotTaker> taker = Taker();
    taker->Start(taker->Take(rect, std::move(callback)));
}

void UIUtils::PrintScreenNextFrame(Taken callback, const Object& part)
{
    const auto onScreen = [&part](Vec2 own) { return part.ToWorld(Vec3(own)).Flat(); };
    PrintScreenNextFrame(std::move(callback), Rect { onScreen(part.Area().min), onScreen(part.Area().max) });
}

void UIUtils::PrintScreenLong(
    Ref<Object> content, float startPosY, float sliceHeight, Taken callback, std::vector<Ref<Object>> hiddenMeanwhile)
{
    const Ref<ScreenshotTaker> taker = Taker();
    taker->Start(taker->TakeLong(content, startPosY, sliceHeight, std::move(callback), std::move(hiddenMeanwhile)));
}

std::vector<float> UIUtils::SplitHeights(float total, float sliceHeight, float screenHeight)
{
    constexpr float most = 1000; // No picture is that high.
    if (total > screenHeight && !(sliceHeight >= 1 && total / sliceHeight <= most))
        throw std::invalid_argument("sliceHeight");
    std::vector<float> heights;
    for (; total > screenHeight; total -= sliceHeight)
        heights.push_back(sliceHeight);
    heights.push_back(total);
    return heights;
}

Pixels UIUtils::JointScreen(std::vector<Pixels> slices)
{
    Pixels joint;
    for (const Pixels& slice : slices) {
        joint.width = std::max(joint.width, slice.width);
        joint.height += slice.height;
    }
    joint.rgba.resize(size_t(joint.width) * joint.height * 4);
    auto to = joint.rgba.begin();
    for (const Pixels& slice : slices)
        for (int row = 0; row < slice.height; ++row, to += joint.width * 4)
            std::copy_n(slice.rgba.begin() + ptrdiff_t(row) * slice.width * 4, slice.width * 4, to);
    return joint;
}

CALLS(UIUtils::PrintScreenLong, UIUtils::LeaveOut, UIUtils::SplitHeights)
