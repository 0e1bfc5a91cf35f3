// Shows a value from 0 to 1 by drawing that part of a widget.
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
    int steps = 0; // how many different values the bar can show; 0: any number
    Ref<Widget> foreground;
    Ref<SceneObject> thumb; // a widget that moves with the end of the filled part
    MethodCall change;      // called when the value has changed, with the new value if the method takes one
    Event<float> changed;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;

    float Value() const { return m_value; }
    void SetValue(float value, bool notify = true);

protected:
    bool IsHorizontal() const { return direction <= BarDirection::RightToLeft; }
    bool IsInverted() const { return direction == BarDirection::RightToLeft || direction == BarDirection::TopToBottom; }
    /// The value at a point of the bar.
    float ValueAt(Vec3 worldPoint) const;

private:
    void ShowValue();

    float m_value = 1.0f;
    Vec4 m_shownBounds{0.0f}; // the foreground's rectangle when it was last drawn
};
