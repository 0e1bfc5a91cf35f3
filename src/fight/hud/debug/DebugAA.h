// One assist ability, for developers: its strength and duration, on sliders and in steps of a quarter.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

class Label;
struct AssistAbility;

class DebugAA : public Component
{
public:
    Ref<Label> heading;
    // the ability's values, each as a slider between a minus and a plus button
    Ref<SceneObject> impactPerc, impactValue, impactDuration;

    void Setup(AssistAbility& ability);
    void OnDestroyed() override { m_untilClosed.Clear(); }
    void Describe(Fields& f) override;

    /// Returns the value one quarter higher (`way` is 1) or lower (-1), but not below 0 or above `end`. If the value
    /// isn't a multiple of a quarter, the step only cuts off its decimals.
    static float Step(float value, int way, float end);

private:
    void ShowRow(SceneObject& row, const char* title, float& value, float end, bool isShown);

    Connections m_untilClosed;
};
