// Finds the next button for players who move by keys.
#pragma once

#include "engine/base/Math.h"

#include <vector>

class ScrollView;
class TouchArea;

namespace Neighbours {

/// Returns the next of these areas in a direction. Up and down go through the parts of a card, left and right from card
/// to card. Null if there is none.
TouchArea* NextInDirection(const std::vector<TouchArea*>& areas, const TouchArea& framed, Vec2 way);
/// Returns the next part of the card that the keyboard has selected (`framed`) in this direction; null if there is
/// none.
TouchArea* NextPart(const std::vector<TouchArea*>& areas, const TouchArea& framed, Vec2 way);
/// Sorts the areas in reading order: row by row, each card followed by its parts.
std::vector<TouchArea*> InReadingOrder(std::vector<TouchArea*> areas);

/// Whether the area belongs to the bars above or below all screens.
bool IsInBar(const TouchArea& area);
/// Seen from the button that the keyboard has selected (`framed`): whether this text comes before the button `next` in
/// this direction, so that the text must be scrolled first.
bool IsBefore(const ScrollView& text, const TouchArea& next, const TouchArea& framed, Vec2 way);
/// The middle of the view's window, on the screen.
Vec2 MiddleOf(const ScrollView& view);

}
