// On very wide screens, what stands in a corner keeps away from the edge, in line with the menus below it.
#pragma once

#include "engine/ui/Widgets.h"
#include "ui/framework/UIManager.h"

#include <utility>

class EdgeMargin
{
public:
    /// For the window as it is now. Those at the right move the other way.
    void Fit(std::initializer_list<SceneObject*> atLeft, std::initializer_list<SceneObject*> atRight = {})
    {
        constexpr int wide = 40; // units
        const int margin = UIManager::GetResolutionX() ? wide : 0, further = margin - std::exchange(m_margin, margin);
        for (SceneObject* corner : atLeft) Shift(*corner, further);
        for (SceneObject* corner : atRight) Shift(*corner, -further);
    }

private:
    static void Shift(SceneObject& corner, int units)
    {
        Widget& widget = *corner.Get<Widget>();
        widget.leftAnchor.absolute += units;
        widget.rightAnchor.absolute += units;
    }

    int m_margin = 0;
};
