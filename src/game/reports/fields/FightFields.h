// A match in the format of reports: its fighters, the player's advantages, and the rewards.
#pragma once

#include "game/reports/fields/ItemFields.h"

class CharacterDetails;
struct DynamicAbility;
struct NodeFight;
enum class eGameMode : int;

namespace QVA {

using Fighters = std::vector<const CharacterDetails*>;

/// The fighters of player 1 or 2, in the current or the last match.
Fighters FightersOf(int player);
/// Up to three fighters, each with the remaining health: "TITAN|STAR_4|90|JUNIPER|HERO|12".
std::string GetCharacterInfo(const Fighters& team);
/// Up to three fighters with their ratings: "TITAN|STAR_4|812||JUNIPER|HERO|900".
std::string GetCharacterInfo_(const Fighters& team);
/// One fighter of the team in the format of events: twelve values, including the bonuses of class and team. Empty if
/// the team has no member at this index.
std::string GetCharacterInfoForEvent(const Fighters& team, size_t index);
/// Whether one of the first two members has a bonus from a synergy. The report leaves out the third member.
bool GetSynergyStatus(const Fighters& team);
/// The manager beside the player's team; empty if there is none. After a fight also how often the manager has helped:
/// "#2".
std::string GetManagerInfo(int powerStatsCount = -1);
std::string GetManagerInfoWithSet(int powerStatsCount);
/// "Win", "Loss", or "Quit" if the player has left.
const char* ResultOfFight(bool isWon);
/// How the fight was won: -1 for a hold, 0 to 3 for the kind of the last special, otherwise 99.
std::string GetWinBy();
/// The ability's parts, one field for each of up to eight: "STEAL_HEALTH|COMBO". Empty if there are none, or more than
/// eight.
std::string GetAbilityStrings(const DynamicAbility& ability);

/// The rewards that every won fight brings, including the bonus for a belt.
struct FightPay
{
    int things = 0, beltThings = 0;
    int xp = 0, beltXp = 0;
    int gold = 0, cash = 0;
    bool hasBelt = false;
    std::string belts; // number of the player's belts for this mode, and whether one is still valid: "1|YES"
};
FightPay PayOf(const NodeFight& fight, eGameMode mode);

}
