// Rules from the balancing tables: the price of experience, the player's level that each difficulty needs, and how
// often fights may be repeated.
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

/// Returns the player's level from which the mode can be played with this difficulty; 0 if any level is enough.
int GetDifficultyLevelRequirement(eGameMode mode, eDifficulty difficulty);
/// How often the fights of an event may be repeated.
int GetEventReplayMax(eGameMode mode, eDifficulty difficulty);

}
