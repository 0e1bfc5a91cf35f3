// Drags on its widget turn the wrestler on the stage behind.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/pointer/PointerTarget.h"

class StageTurner : public Component, public PointerTarget
{
public:
    void OnDrag(Vec2 delta) override;
};
