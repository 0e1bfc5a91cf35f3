// On very wide screens, moves widgets away from the corners, so that they are in line with the menus below. At rest: a
// game for phones with a second display or a camera at the edge, whose system tells how much room to leave.
#pragma once

#include "engine/ui/Widgets.h"
#include "ui/framework/UIManager.h"

#include <utility>

class EdgeMargin
{
public:
    /// `wide`: the margin on very wide screens, in units.
    explicit EdgeMargin(int wide = 40) : m_wide(wide) {}
    /// Moves these widgets away from the screen's edges, as far as the window's present size requires.
    void KeepFromEdges(std::initializer_list<SceneObject*> atLeft, std::initializer_list<SceneObject*> atRight = {})
    {
        const int further = Grow();
        for (SceneObject* corner : atLeft) Shift(*corner, further);
        for (SceneObject* corner : atRight) Shift(*corner, -further);
    }

    /// Returns how much the margin has grown since the last call.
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
