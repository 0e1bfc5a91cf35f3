// Shows which part of a scroll view's content is visible, and scrolls it when dragged. Hidden if all content is
// visible.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/PointerTarget.h"

class ScrollView;
class Widget;

class ScrollBar : public Component, public PointerTarget
{
public:
    bool isHorizontal = false;
    Ref<ScrollView> scrollView;
    Ref<Widget> foreground; // moves along the object's own widget, the track

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnPress(bool isPressed) override;
    void OnDrag(Vec2 delta) override;

    /// Called by the scroll view. Both values go from 0 to 1.
    void Show(float progress, float visiblePart);

private:
    void Fade(bool isVisible, float seconds);

    float m_progress = -1.0f;
    float m_visiblePart = 1.0f;
    bool m_isVisible = false;
};
