// What lies next to a button for whoever goes from one to the next by keys.
#pragma once

#include "engine/base/Math.h"

#include <vector>

class ScrollView;
class TouchArea;

namespace Neighbours {

/// Of those areas, that way. Up and down lead through a card's parts, left and right from card to card. Null at the
/// end.
TouchArea* Next(const std::vector<TouchArea*>& areas, const TouchArea& framed, Vec2 way);
/// Likewise, of what lies on the framed card only.
TouchArea* NextPart(const std::vector<TouchArea*>& areas, const TouchArea& framed, Vec2 way);
/// Row by row, and a card with all of its parts before the next one.
std::vector<TouchArea*> AsOneReads(std::vector<TouchArea*> areas);

/// Above or below all screens, and no part of them.
bool IsInBar(const TouchArea& area);
/// The text comes first that way.
bool IsBefore(const ScrollView& text, const TouchArea& next, const TouchArea& framed, Vec2 way);
/// Of its window, on the screen.
Vec2 MiddleOf(const ScrollView& view);

}
