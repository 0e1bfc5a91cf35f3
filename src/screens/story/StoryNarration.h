// What is said before a fight of a story or of an event, and by whom.
#pragma once

#include "screens/nodemap/PanelMenuNarration.h"

class EpisodeData;
class StoryModeProgressionData;
struct NodeFight;

namespace StoryNarration {

/// Nothing after a defeat: the player has heard it.
PanelMenuNarration::Lines GetNarrationData(const StoryModeProgressionData& story, const NodeFight& fight);
PanelMenuNarration::Lines GetEventNarrationData(const EpisodeData& episode, const NodeFight& fight);

}
