// Places a panel that slides in beside the picture of a wrestler.
#pragma once

#include "engine/ui/Widgets.h"
#include "ui/framework/UIManager.h"

/// `usual` is the panel's place in its parent. In a narrow window, the parent is smaller by the factor `scale`, and the
/// panel ends at `atEdge`, so that the wrestler stays visible.
inline void SlideBesideFigure(TweenPosition& slide, float usual, float atEdge, float scale)
{
    const bool isNarrow = UIManager::GetLowWidth();
    slide.Object().Parent()->SetLocalScale(Vec3(isNarrow ? scale : 1.0f));
    slide.to.x = isNarrow ? atEdge : usual;
    slide.PlayForward(); // slides from the panel's current place
}
