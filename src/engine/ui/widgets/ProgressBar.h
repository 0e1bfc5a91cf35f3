// Shows a value from 0 to 1 as the part of a widget that is drawn.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/MethodCall.h"

class Widget;

NAMED_ENUM(BarDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

class ProgressBar : public Component
{
public:
    BarDirection direction = BarDirection::LeftToRight;
    int steps = 0; // how many different values there are; 0: any
    Ref<Widget> foreground;
    Ref<SceneObject> thumb; // stands at the end of the foreground
    MethodCall change;      // its method takes the new value, if anything
    Event<float> changed;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

    float Value() const { return m_value; }
    void SetValue(float value, bool notify = true);

protected:
    bool IsHorizontal() const { return direction <= BarDirection::RightToLeft; }
    bool IsInverted() const { return direction == BarDirection::RightToLeft || direction == BarDirection::TopToBottom; }
    /// The value that belongs to a place on the bar.
    float ValueAt(Vec3 worldPoint) const;

private:
    void ShowValue();

    float m_value = 1.0f;
    Vec4 m_shownBounds{0.0f}; // of the foreground
};
