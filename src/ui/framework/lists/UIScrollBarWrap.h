// Shows which part of a long list is visible. Fades away if all of it is.
#pragma once

#include "engine/scene/SceneObject.h"

class Widget;

class UIScrollBarWrap : public Component
{
public:
    Ref<Widget> widgetForeground; // marks the visible part on the background
    Ref<Widget> widgetBackground;
    bool isHorizontal = false;
    bool isInverted = false; // counts from the top or from the right

    void Describe(Fields& f) override;
    /// Both from 0 to 1: the visible part, and how far the list is scrolled.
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
