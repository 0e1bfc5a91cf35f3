// Shows which part of a long list is visible. Fades away if all of it is.
#pragma once

#include "engine/scene/SceneObject.h"

class Widget;

class UIScrollBarWrap : public Component
{
public:
    Ref<Widget> widgetForeground; // the part of the bar that stands for the visible part of the list
    Ref<Widget> widgetBackground;
    bool isHorizontal = false;
    // whether the list's beginning is at the bar's right or top end, instead of its left or bottom end
    bool isInverted = false;

    void Describe(Fields& f) override;
    /// The bar's size is the visible part of the list, and its value tells how far the list is scrolled; both are from
    /// 0 to 1.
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
