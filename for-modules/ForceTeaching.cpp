/*
 * Lays four masks around a rectangle and waits for a tap on Option, which fills it. Showing by
 * object finds the size and centre, then uses the other form to place everything. Close only hides
 * it and keeps the callback; a tap also runs it.
 */
#include "for-modules/ForceTeaching.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "widgets/UiEventListener.h"

COMPONENT(ForceTeaching, Component)

void ForceTeaching::Created() { UiEventListener::Get(Option)->onClick.Add<&ForceTeaching::OnSkip>(this); }

void ForceTeaching::ShowOption(Ref<Object> target, Callback callback)
{
    HOTFIX(target, callback);
    const Rect& area = target->Area();
    ShowOption(area.Size(), object->ToOwn(target->ToWorld(area.Centre())), std::move(callback));
}

void ForceTeaching::ShowOption(Vec3 size, Vec3 at, Callback callback)
{
    HOTFIX(size, at, callback);
    callBack = std::move(callback);
    Option->SetLocalAt(at);
    Option->SetAreaSize(size.Flat());

    const Vec2 half = Scene::Root()->Area().Size() / 2;
    const auto setHeight = [](Object& mask, float height) { mask.SetAreaSize({ mask.Area().Width(), height }); };
    // With half the height 400, a centre at 100 and a size of 60, the top mask gets 270 and the
    // bottom one 470.
    setHeight(*masks.at(0), half.y - at.y - size.y / 2);
    setHeight(*masks.at(2), half.y + at.y - size.y / 2);
    masks.at(1)->SetAreaSize({ half.x + at.x - size.x / 2, size.y });
    masks.at(1)->SetLocalAt({ -half.x, at.y });
    masks.at(3)->SetAreaSize({ half.x - at.x - size.x / 2, size.y });
    masks.at(3)->SetLocalAt({ half.x, at.y });
    object->SetActive(true);
}

void ForceTeaching::Close()
{
    HOTFIX();
    object->SetActive(false);
}

void ForceTeaching::OnSkip()
{
    HOTFIX();
    Close();
    // The callback is taken out first, so it may call ShowOption again without losing the new one.
    if (const Callback then = std::exchange(callBack, nullptr))
        then();
}
