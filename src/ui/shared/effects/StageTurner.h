// Turns the wrestler on the stage behind the menu while the player drags across this object's widget.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/pointer/PointerTarget.h"

class StageTurner : public Component, public PointerTarget
{
public:
    void OnDrag(Vec2 delta) override;
};
