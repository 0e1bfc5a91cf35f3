// What members get for a set that their alliance has played. All games work it out by their own tables. The text about
// it, which the alliance keeps for members who are away, looks like this: "<for a part>#<for a whole map>#<for its last
// node>#", each a list of items.
#pragma once

#include <string>
#include <string_view>

class EpisodeData;
class EventSetData;

namespace EventSetRewards {

inline constexpr const char* type = "SetCompletionReward"; // kind of the alliance's reward that contains the text
inline constexpr std::string_view listEnd = "#", itemEnd = "^";
inline constexpr float whole = 100.0f; // percentage at which a map is complete

/// Returns the set's reward. `isConquered`: the last node of each map was won, although the texts about the nodes don't
/// exist any more.
std::string Of(const EventSetData& set, EpisodeData& maps, bool isConquered = false);

}
