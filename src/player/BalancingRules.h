// What the balancing says of single cases: the prices of experience, and how often fights may be repeated.
#pragma once

enum class eDifficulty : int;
enum class eGameMode : int;
enum class eMgrContractMatTier : int;
enum class eTierType : int;

namespace BalancingRules {

/// In cash, for the experience of a material. One of the character's own class has a price of its tier.
int GetCharacterUpgradeCost(eTierType tier, int xp, bool classBonus);
int GetManagerUpgradeCost(eMgrContractMatTier tier, int xp);

/// The player's level for whom a difficulty opens; 0 where the mode asks for none.
int GetDifficultyLevelRequirement(eGameMode mode, eDifficulty difficulty);
/// How often the fights of an event may be repeated.
int GetEventReplayMax(eGameMode mode, eDifficulty difficulty);

}
