// One assist ability, for developers: how much it does and for how long, on sliders and in steps of a quarter.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

class Label;
struct AssistAbility;

class DebugAA : public Component
{
public:
    Ref<Label> heading;
    Ref<SceneObject> impactPerc, impactValue, impactDuration; // a slider between two buttons each

    void Setup(AssistAbility& ability);
    void OnDestroyed() override { m_untilClosed.Clear(); }
    void Describe(Fields& f) override;

    /// What plus (1) or minus (-1) makes of a value: if it isn't one of the quarters, it becomes whole first.
    static float Step(float value, int way, float end);

private:
    void ShowRow(SceneObject& row, const char* title, float& value, float end, bool isShown);

    Connections m_untilClosed;
};
