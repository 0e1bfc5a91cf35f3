// Moves a marker around a circular progress bar: the bar's change calls its ChangeValue.
#pragma once

#include "engine/scene/Component.h"

class ThumbFollow : public Component
{
public:
    float radius = 62.5f;
    bool needRotationWithProgress = true;
    bool needOpacityWithProgress = true; // flashes at each change

    void Describe(Fields& f) override;
    void ChangeValue(float value);
};
