// What the balancing says of single cases: the prices of experience, and how often fights may be repeated.
#pragma once

enum class eDifficulty : int;
enum class eGameMode : int;
enum class eMgrContractMatTier : int;
enum class eTierType : int;

namespace BalancingRules {

/// Returns the price in cash for the experience of a material. Materials of the character's own class have a price of
/// their own.
int GetCharacterUpgradeCost(eTierType tier, int xp, bool classBonus);
int GetManagerUpgradeCost(eMgrContractMatTier tier, int xp);

/// Returns the player's level at which the difficulty opens; 0 if the mode needs none.
int GetDifficultyLevelRequirement(eGameMode mode, eDifficulty difficulty);
/// How often the fights of an event may be repeated.
int GetEventReplayMax(eGameMode mode, eDifficulty difficulty);

}
