// Texts about the player's experience and currencies, in the format of reports.
#pragma once

#include <cstdint>
#include <string>

enum class eEnergyMode : int;

namespace QVA {

/// For example "12|150|3400": the level, the experience just gained, and the total.
std::string GetXPStatus(int xpEarn);
/// The currency's name; empty if the wallet doesn't have this currency.
std::string GetCurrencyName(int currency);
std::string GetEneryLevel(eEnergyMode mode);
/// Joins two texts by a bar: "a|b". Empty if both are empty.
std::string GetBarSeperatorParam(const std::string& first, const std::string& second);
/// A duration as text, for example "1d 2h 3m".
std::string FormattedTime(int64_t seconds);

}
