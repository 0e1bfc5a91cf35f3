// The dialogue before a fight of a story or an event.
#pragma once

#include "screens/nodemap/PanelMenuNarration.h"

class EpisodeData;
class StoryModeProgressionData;
struct NodeFight;

namespace StoryNarration {

/// Returns the dialogue. Empty after a defeat, since the player knows the dialogue already.
PanelMenuNarration::Lines GetNarrationData(const StoryModeProgressionData& story, const NodeFight& fight);
PanelMenuNarration::Lines GetEventNarrationData(const EpisodeData& episode, const NodeFight& fight);

}
