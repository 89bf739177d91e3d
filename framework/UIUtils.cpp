#include "framework/UIUtils.h"
#include "framework/EternalAppObject.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "stage/Group.h"
#include "stage/Picture.h"
#include "stage/Raised.h"
#include "stage/Script.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>
#include <numbers>

namespace {
// The routines need a home that lives as long as the app.
class UIUtilsHost : public Component {
public:
    enum class Clock { Real, Game, Frames };
    Routine Delay(Clock clock, float delay, std::function<void()> action)
    {
        if (clock == Clock::Real && delay > 0)
            WAIT(RealSeconds(delay));
        if (clock == Clock::Game && delay > 0)
            WAIT(Seconds(delay));
        if (clock == Clock::Frames)
            for (int i = 0; i < int(delay); ++i)
                WAIT(EndOfFrame());
        if (action)
            action();
    }

    Routine End(Ref<Object> object, float delay, bool isDestroy, bool isFadeOut, std::function<void()> action)
    {
        Ref<Group> group = object->Find<Group>();
        const bool isOwn = !group, tookTaps = isOwn || group->takesTaps;
        if (!isFadeOut) {
            WAIT(RealSeconds(delay));
        } else {
            if (isOwn)
                group = object->Add<Group>();
            group->takesTaps = false;
            while (group && group->Opacity() > 0) {
                group->SetOpacity(group->Opacity() - ::Clock::step / delay);
                WAIT(EndOfFrame());
            }
        }
        if (object && isDestroy) {
            object->Destroy();
        } else if (object) {
            object->SetActive(false);
            if (isFadeOut && group) {
                group->SetOpacity(1);
                group->takesTaps = tookTaps;
                if (isOwn)
                    group->Destroy();
            }
        }
        if (action)
            action();
    }
};
}
COMPONENT(UIUtilsHost, Component)

static Ref<UIUtilsHost> Host() { return UIUtils::GetOrAddComponent<UIUtilsHost>(EternalAppObject::Instance->object); }

static RoutineRef Delay(UIUtilsHost::Clock clock, float delay, std::function<void()> action)
{
    const Ref<UIUtilsHost> host = Host();
    return host->Start(host->Delay(clock, delay, std::move(action)));
}

RoutineRef UIUtils::DelayExecuteAction(float delayTime, std::function<void()> action)
{
    return Delay(UIUtilsHost::Clock::Real, delayTime, std::move(action));
}

RoutineRef UIUtils::DelayExecuteActionNonRealtime(float delayTime, std::function<void()> action)
{
    return Delay(UIUtilsHost::Clock::Game, delayTime, std::move(action));
}

RoutineRef UIUtils::DelayExecuteActionForFrame(int frameCount, std::function<void()> action)
{
    return Delay(UIUtilsHost::Clock::Frames, float(frameCount), std::move(action));
}

void UIUtils::DelayDesOrDisObject(
    Ref<Object> object, float delay, bool isDestroy, bool isFadeOut, std::function<void()> action)
{
    const Ref<UIUtilsHost> host = Host();
    host->Start(host->End(object, delay, isDestroy, isFadeOut, std::move(action)));
}

// ---- Objects ----

Ref<Object> UIUtils::CreateSceneObject(Ref<Object> parent, std::string_view name, Vec3 localAt, Vec3 angles)
{
    const Ref<Object> object = Object::New(std::string(name), parent);
    object->SetLocalAt(localAt);
    object->SetAngles(angles);
    return object;
}

void UIUtils::OnClick(Ref<Object> button, std::function<void()> deed)
{
    if (button)
        UiEventListener::Get(button, "ButtonClick")->onClick.Set(&*button, [deed](Ref<Object>) { deed(); });
}

void UIUtils::RegisterButton(std::string_view childPath, std::function<void()> action, Ref<Object> parent)
{
    if (const Ref<Object> child = parent->Child(childPath))
        UiEventListener::Get(child)->onClick.Set(&*child, [action = std::move(action)](Ref<Object>) { action(); });
}

Ref<Picture> UIUtils::AddImage(Ref<Object> object, Sprite sprite)
{
    object->SetActive(false);
    const Ref<Picture> picture = GetOrAddComponent<Picture>(object);
    picture->SetSprite(std::move(sprite));
    picture->TakeOwnSize();
    object->SetActive(true);
    return picture;
}

void UIUtils::AttachCanvas(Ref<Object> object, int order)
{
    const Ref<Raised> raised = GetOrAddComponent<Raised>(object);
    raised->order = order;
    raised->Changed();
}

void UIUtils::DetachCanvas(Ref<Object> object)
{
    if (const Ref<Raised> raised = object->Find<Raised>())
        raised->Destroy();
}

void UIUtils::DestroyChildren(Ref<Object> object)
{
    for (const Ref<Object>& child : object->Children())
        child->Destroy();
}

void UIUtils::SetAllChildrenActive(Ref<Object> object, bool isActive)
{
    for (const Ref<Object>& child : object->Children())
        if (child)
            child->SetActive(isActive);
}

// ---- Numbers and texts ----

Vec2 UIUtils::AngleToVector2D(float degrees)
{
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return { std::cos(angle), std::sin(angle) };
}

std::string UIUtils::GetTimeStrToMS(int seconds) { return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60); }
std::string UIUtils::GetTimeStrToMS2(int seconds) { return fmt::format("{:02}分{:02}秒", seconds / 60, seconds % 60); }

std::array<std::string, 2> UIUtils::GetTimeStrToMS3(int seconds)
{
    return { fmt::format("{:02}", seconds / 60), fmt::format("{:02}", seconds % 60) };
}

std::string UIUtils::GetTimeStrToHMS(int seconds)
{
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

CALLS(UIUtils::DelayExecuteAction, UIUtils::DelayExecuteActionNonRealtime, UIUtils::DelayExecuteActionForFrame,
    UIUtils::DelayDesOrDisObject, UIUtils::OnClick, UIUtils::RegisterButton, UIUtils::AddImage, UIUtils::AttachCanvas,
    UIUtils::DetachCanvas, UIUtils::DestroyChildren, UIUtils::SetAllChildrenActive, UIUtils::AngleToVector2D,
    UIUtils::GetTimeStrToMS, UIUtils::GetTimeStrToMS2, UIUtils::GetTimeStrToMS3, UIUtils::GetTimeStrToHMS)
