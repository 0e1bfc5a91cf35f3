// Shows which part of a long list is visible. Fades away if all of it is.
#pragma once

#include "engine/scene/SceneObject.h"

class Widget;

class UIScrollBarWrap : public Component
{
public:
    Ref<Widget> widgetForeground; // the part of the bar that stands for what is visible
    Ref<Widget> widgetBackground;
    bool isHorizontal = false;
    bool isInverted = false; // whether 0 is at the top or at the right end of the bar

    void Describe(Fields& f) override;
    /// Both values are from 0 to 1: how much of the list is visible, and how far it is scrolled.
    float GetSize() const { return mSize; }
    void SetSize(float size);
    float GetValue() const { return mValue; }
    void SetValue(float value);

private:
    void ForceUpdate();

    float mSize = 0.0f;
    float mValue = 0.0f;
    bool mActive = true; // whether the bar is faded in
};
