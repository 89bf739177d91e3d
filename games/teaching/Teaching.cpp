#include "games/teaching/Teaching.h"
#include "games/teaching/TeachingStep.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "widgets/EventReceivers.h"
#include "widgets/SafeAreaMoveDown.h"
#include <charconv>
#include <fmt/format.h>

COMPONENT(Teaching, Tutorial)

// "Game35Step3" is the third; what has no number, or none up to 255, comes last.
static int PlaceOf(const Ref<TeachingStep>& step)
{
    const std::string_view name = step->Info().name;
    const std::string_view digits = name.substr(name.find_last_not_of("0123456789") + 1);
    uint8_t place = 255;
    std::from_chars(digits.data(), digits.data() + digits.size(), place);
    return place;
}

void Teaching::Created()
{
    HOTFIX();
    std::vector<Ref<TeachingStep>> ordered;
    for (const Ref<TeachingStep>& step : steps)
        if (step && std::ranges::find(ordered, step) == ordered.end())
            ordered.push_back(step);
    std::ranges::stable_sort(ordered, {}, PlaceOf);
    steps = std::move(ordered);
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, 20);
    for (const Ref<TeachingStep>& step : steps) {
        step->teaching = this;
        step->object->SetActive(step == steps.front());
    }
    AwakeImpl();
}

void Teaching::Enabled()
{
    HOTFIX();
    EventReceivable::RegisterOnClick<&Teaching::OnMenuClick>(btnMenu, this);
    OnEnableImpl();
}

void Teaching::Disabled()
{
    HOTFIX();
    OnDisableImpl();
    if (btnMenu) // It may go first when all is destroyed.
        EventReceivable::UnregisterOnClick<&Teaching::OnMenuClick>(btnMenu, this);
}

void Teaching::AwakeImpl() { HOTFIX(); }
void Teaching::OnEnableImpl() { HOTFIX(); }
void Teaching::OnDisableImpl() { HOTFIX(); }

Ref<TeachingStep> Teaching::Current() const { return steps.empty() ? nullptr : steps.at(index); }

std::optional<std::string> Teaching::AudioPath() const
{
    HOTFIX();
    const std::string_view name = Info().name; // "Game35Teaching"
    const size_t number = name.find_first_of("0123456789"), end = name.find_first_not_of("0123456789", number);
    if (number == name.npos || end == name.npos)
        return {};
    return "Prefab/GameTeaching/Game" + std::string(name.substr(number, end - number));
}

void Teaching::Continue()
{
    HOTFIX();
    if (index + 1 >= std::ssize(steps))
        return Settle(protocol::GAME_MODE_FREE);
    const Ref<TeachingStep> last = Current(), next = steps.at(++index);
    try {
        last->object->SetActive(false);
        next->object->SetActive(true);
    } catch (...) { // One of them is gone.
        LogCaught(this);
    }
}

void Teaching::OnMenuClick()
{
    HOTFIX();
    OpenMenu();
}

RoutineRef Teaching::Execute(float delayTime, std::function<void()> completed, bool realtime)
{
    HOTFIX(delayTime, completed, realtime);
    return Start(ExecuteEnumerator(delayTime, std::move(completed), realtime));
}
