// The key of a clan's reward in the members' shared data.
#pragma once

#include <string>

namespace ClanRewardKey {

inline constexpr const char* prefix = "PERFRWD::";

/// Under this key, former members get the time at which they left the clan, in seconds since 1970.
inline constexpr const char* left = "LEFT";

inline std::string Of(const std::string& rewardId) { return prefix + rewardId; }

}
