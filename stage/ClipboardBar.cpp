/*
 * Lays out a small bar of editing buttons over a text field and takes it away again. Open() shows
 * the parts that can do something now and ties each to its deed. The bar's `field` doubles as the
 * sign to stay: a click clears it, and the next Update() destroys the object, as it does when the
 * field loses the focus or a new finger comes down outside.
 */
#include "stage/ClipboardBar.h"
#include "stage/Input.h"
#include "stage/InputField.h"
#include "stage/Keyboard.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include "stage/Touch.h"

COMPONENT(ClipboardBar, Component)

Ref<ClipboardBar> ClipboardBar::Open(Ref<InputField> field, Vec2 canvas)
{
    // Caret and anchor differ when something is selected; a password can be neither cut nor
    // copied.
    const bool canCopy = field->Caret() != field->Anchor() && field->entry != Entry::Password;
    const bool canPaste = !Clipboard::Text().empty();
    const Ref<Object> object = canCopy || canPaste ? Template::Make("ClipboardBar", Scene::Root()) : nullptr;
    const Ref<ClipboardBar> bar = object ? object->Find<ClipboardBar>() : nullptr;
    if (!bar)
        return nullptr;
    bar->field = field;

    struct Deed {
        std::string_view part;
        bool isPossible;
        void (*act)(InputField& field);
    };
    const Deed deeds[] = {
        { "Cut", canCopy, [](InputField& field) { field.Cut(); } },
        { "Copy", canCopy, [](InputField& field) { field.Copy(); } },
        { "Paste", canPaste, [](InputField& field) { field.Paste(); } },
    };
    float width = 0;
    for (const Deed& deed : deeds) {
        const Ref<Object> part = object->Child(deed.part);
        part->SetActive(deed.isPossible);
        if (!deed.isPossible)
            continue;
        part->SetAnchors({ 0, 0.5f }, { 0, 0.5f });
        // Places the possible parts side by side from the left edge: widths of 80 and 90 put them
        // at 40 and 125, and the bar becomes 170 wide.
        part->SetAt({ width + part->Size().x / 2, 0 });
        width += part->Size().x;
        Touch::On(part)->onClick.Add(bar.Get(), [bar, act = deed.act](const TouchEvent&) {
            if (bar->field)
                act(*bar->field);
            bar->field =
                nullptr; // It goes with the next update: the field must still see that the tap was meant for it.
        });
    }
    object->SetSize({ width, object->Size().y });
    // `side` is how far the bar may lie from the middle: on a canvas 480 wide a bar of 170 stays
    // within -155 to 155.
    const float above = field->object->Area().Height() / 2 + object->Size().y,
                side = (Scene::CanvasSize().x - width) / 2;
    object->SetWorldAt({ std::clamp(canvas.x, -side, side), field->object->WorldAt().y + above });
    return bar;
}

bool ClipboardBar::Covers(Vec2 canvas) const { return object->Area().Contains(object->OnPlane(canvas)); }

void ClipboardBar::Update()
{
    bool isLeft = !field || !field->HasFocus();
    for (const Input::Held& finger : Input::Fingers())
        isLeft |= finger.isNew && !Covers(finger.at);
    if (isLeft)
        object->Destroy();
}
