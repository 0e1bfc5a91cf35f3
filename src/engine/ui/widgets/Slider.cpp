/*
 * Turns presses and drags into a value through ValueAt and SetValue, as long as the component is
 * enabled.
 */
#include "engine/ui/widgets/Slider.h"

#include "engine/ui/pointer/UiPointer.h"

void Slider::OnPress(bool isPressed)
{
    if (!IsEnabled() || !isPressed) return;
    UiPointer::KeepDrag();
    SetValue(ValueAt(UiPointer::WorldPosition()));
}

void Slider::OnDrag(Vec2)
{
    if (IsEnabled()) SetValue(ValueAt(UiPointer::WorldPosition()));
}
