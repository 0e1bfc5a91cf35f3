// What is said before a fight of a story, and by whom.
#pragma once

#include "screens/nodemap/PanelMenuNarration.h"

class StoryModeProgressionData;
struct NodeFight;

namespace StoryNarration {

/// Nothing after a defeat: the player has heard it.
PanelMenuNarration::Lines GetNarrationData(const StoryModeProgressionData& story, const NodeFight& fight);

}
