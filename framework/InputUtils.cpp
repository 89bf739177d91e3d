#include "framework/InputUtils.h"
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/SecondaryWindow.h"
#include "framework/TipManager.h"
#include "stage/Input.h"
#include "stage/Script.h"
#include "utils/LogUtils.h"

static const Input::Held* HeldAt(int index)
{
    const std::vector<Input::Held>& held = Input::Fingers();
    return index >= 0 && index < int(held.size()) ? &held[index] : nullptr;
}

bool InputUtils::OnPress(int index) { return HeldAt(index) && HeldAt(index)->isNew; }
bool InputUtils::OnLift(int index) { return HeldAt(index) && HeldAt(index)->isLifted; }
bool InputUtils::OnHeld(int index) { return HeldAt(index) && !OnPress(index) && !OnLift(index); }
int InputUtils::GetTouchCount() { return int(Input::Fingers().size()); }
bool InputUtils::HasLanded() { return std::ranges::any_of(Input::Fingers(), &Input::Held::isNew); }

bool InputUtils::AreAtRest()
{
    constexpr float trembles = 2;
    return std::ranges::all_of(Input::Fingers(),
        [](const Input::Held& held) { return !held.isNew && !held.isLifted && held.moved.Length() < trembles; });
}

int InputUtils::GetTouchCount(const Object& board)
{
    return int(std::ranges::count_if(
        Input::Fingers(), [&board](const Input::Held& held) { return board.Area().Contains(board.OnPlane(held.at)); }));
}
Vec2 InputUtils::GetTouchPosition(int index) { return HeldAt(index) ? HeldAt(index)->at : Input::Mouse().at; }
Vec2 InputUtils::GetTouchDeltaPosition(int index)
{
    return HeldAt(index) ? HeldAt(index)->moved : Input::Mouse().moved;
}

bool InputUtils::TriggeredByFirstPointer(const TouchEvent& event)
{
    return (event.at - GetTouchPosition(0)).Length() < 0.00001f;
}

DeviceOrientation InputUtils::GetDeviceOrientation()
{
    using enum DeviceOrientation;
    const Vec3 down = Input::Tilted();
    constexpr float clear = 0.5f; // A device that falls, or is shaken, tells nothing.
    const float most = std::max({ std::abs(down.x), std::abs(down.y), std::abs(down.z) });
    if (most < clear)
        return Unknown;
    if (most == std::abs(down.y))
        return down.y < 0 ? Portrait : PortraitUpsideDown;
    if (most == std::abs(down.x))
        return down.x < 0 ? LandscapeLeft : LandscapeRight;
    return down.z < 0 ? FaceUp : FaceDown;
}

void InputUtils::GetTouchEscape()
{
    constexpr float patience = 3;
    static PerRun<double> quitsUntil { 0. }; // A press before this moment quits; whatever became of the tip.
    if (!Input::WasKeyPressed("Escape"))
        return;
    LogUtils::Log(*ProhibitDeviceBack ? "True" : "False");
    if (*ProhibitDeviceBack)
        return;
    const Ref<TipItem> tip = TipManager::Instance()->GetCurrentShowTip();
    if (tip && tip->tipType != TipType::SimpleTip)
        return TipManager::Instance()->CloseTargetTip(tip);
    const Ref<Node> node = NodeManager::GetLastNode(false, true);
    const Ref<Page> page = PageManager::Instance->currentPage;
    if (const Ref<Object> top = node ? node->object : page ? page->object : nullptr) {
        const auto windows = top->FindAllBelow<SecondaryWindow>();
        if (!windows.empty() && windows.back()->isRespondDeviceKeyboard)
            return windows.back()->Close(); // one press, one thing
    }
    if (node) {
        quitsUntil = 0.;
        if (node->object->IsShown() && node->isRespondDeviceKeyboard)
            node->PhysicClose();
        return;
    }
    if (Clock::real < *quitsUntil)
        return EternalAppObject::Instance->Quit();
    quitsUntil = Clock::real + patience;
    TipManager::OpenTip(TipType::SimpleTip, "30012000070", patience, [] { quitsUntil = 0.; });
}

CALLS(InputUtils::OnPress, InputUtils::OnHeld, InputUtils::OnLift, InputUtils::HasLanded, InputUtils::AreAtRest,
    InputUtils::GetTouchPosition, InputUtils::GetTouchDeltaPosition, InputUtils::TriggeredByFirstPointer,
    InputUtils::GetDeviceOrientation, InputUtils::GetTouchEscape)
