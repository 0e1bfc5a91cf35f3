// Where a reward of a clan lies among what its members share.
#pragma once

#include <string>

namespace ClanRewardKey {

inline constexpr const char* prefix = "PERFRWD::";

inline std::string Of(const std::string& rewardId) { return prefix + rewardId; }

}
