// A bar whose value the player sets, by touching or dragging it.
#pragma once

#include "engine/ui/pointer/PointerTarget.h"
#include "engine/ui/widgets/ProgressBar.h"

class Slider : public ProgressBar, public PointerTarget
{
public:
    void OnPress(bool isPressed) override;
    void OnDrag(Vec2 delta) override;
};
