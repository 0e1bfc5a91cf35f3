// Texts about a fight's enhancements and a team's synergies.
#pragma once

#include <string>

enum class eCharStatTypeID : int;
enum class eEnhancementPlayer : int;
enum class eEnhancementType : int;
enum class eSynergyID : int;

namespace GameTexts {

// In these functions, `value` is a factor: 1.25 means 25 percent more, 0.75 means 25 percent less.

std::string GetEnhancementPlayerTypeString(eEnhancementPlayer player);
std::string GetGameplayEnhancementValuePercent(float value);
std::string GetGameplayEnhancementTitle(eEnhancementType type, float value);
std::string GetGameplayEnhancementDesc(eEnhancementType type, float value, eEnhancementPlayer player);

std::string GetSynergyName(eSynergyID synergy);
std::string GetSynergyDesc(eCharStatTypeID stat);
std::string GetSynergyDescShort(eCharStatTypeID stat);

}
