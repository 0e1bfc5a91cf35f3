// Fields about the player.
#pragma once

#include <cstdint>
#include <string>

enum class eEnergyMode : int;

namespace QVA {

/// For example "12|150|3400": the level, the experience just gained, and the total.
std::string GetXPStatus(int xpEarn);
/// Empty for currencies that the wallet doesn't have.
std::string GetCurrencyName(int currency);
std::string GetEneryLevel(eEnergyMode mode);
/// For example "a|b"; empty if both are empty.
std::string GetBarSeperatorParam(const std::string& first, const std::string& second);
/// For example "1d 2h 3m".
std::string FormattedTime(int64_t seconds);

}
