// A bar with two parts: what there is now, and what the chosen training adds.
#pragma once

#include "engine/scene/SceneObject.h"

class ProgressBar;

class GainBar : public Component
{
public:
    Ref<ProgressBar> barNow, barThen;

    void Describe(Fields& f) override;
    /// Both values are parts of the whole bar, from 0 to 1.
    void Show(float now, float then);
};
