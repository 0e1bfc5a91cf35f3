// The scores that games report: general ones such as a player's level, and those in leagues.
#pragma once

namespace Servers {

/// The document with the highest number that players can reach in each of their scores outside leagues.
inline constexpr const char* highestScores = "highest scores";

}
