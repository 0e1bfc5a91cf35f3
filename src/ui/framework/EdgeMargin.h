// On very wide screens, what stands in a corner keeps away from the edge, in line with the menus below it.
#pragma once

#include "engine/ui/Widgets.h"
#include "ui/framework/UIManager.h"

#include <utility>

class EdgeMargin
{
public:
    /// In units.
    explicit EdgeMargin(int wide = 40) : m_wide(wide) {}
    /// For the window as it is now. Those at the right move the other way.
    void Fit(std::initializer_list<SceneObject*> atLeft, std::initializer_list<SceneObject*> atRight = {})
    {
        const int further = Grow();
        for (SceneObject* corner : atLeft) Shift(*corner, further);
        for (SceneObject* corner : atRight) Shift(*corner, -further);
    }

    /// By how much it differs from before.
    int Grow()
    {
        const int margin = UIManager::GetResolutionX() ? m_wide : 0;
        return margin - std::exchange(m_margin, margin);
    }

private:
    static void Shift(SceneObject& corner, int units)
    {
        Widget& widget = *corner.Get<Widget>();
        widget.leftAnchor.absolute += units;
        widget.rightAnchor.absolute += units;
    }

    int m_wide, m_margin = 0;
};
