/*
 * Switches a tab between its quiet look and its chosen one, playing the sign's frames once when
 * the Toggle is set.
 */
#include "pages/home/TabSign.h"
#include "stage/Toggle.h"

COMPONENT(TabSign, Component)

void TabSign::Created()
{
    const Ref<Toggle> toggle = object->Find<Toggle>();
    toggle->onChange.Add<&TabSign::Show>(this);
    quiet->SetActive(!toggle->IsSet());
}

void TabSign::Show(bool isChosen)
{
    quiet->SetActive(!isChosen);
    // With 5 frames the value runs from 0 to 4 and is rounded to an index.
    if (isChosen)
        Animate(this, 0.f, float(frames.size() - 1), seconds,
            [this](float at) { sign->SetSprite(frames[size_t(std::lround(at))]); });
}
