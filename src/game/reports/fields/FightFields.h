// A match as reports write it: who fights, what helps the player, and what he gets for it.
#pragma once

#include "game/reports/fields/ItemFields.h"

class CharacterDetails;
struct DynamicAbility;
struct NodeFight;
enum class eGameMode : int;

namespace QVA {

using Fighters = std::vector<const CharacterDetails*>;

/// The fighters of player 1 or 2, in the match that is fought or just over.
Fighters FightersOf(int player);
/// Up to three, each with the health that he has left: "TITAN|STAR_4|90|JUNIPER|HERO|12".
std::string GetCharacterInfo(const Fighters& team);
/// Up to three, with their ratings: "TITAN|STAR_4|812||JUNIPER|HERO|900".
std::string GetCharacterInfo_(const Fighters& team);
/// As events have one: twelve values, what his class and team give him among them. Empty for nobody.
std::string GetCharacterInfoForEvent(const Fighters& team, size_t index);
/// One of the first two has something of his team.
bool GetSynergyStatus(const Fighters& team);
/// Of the manager beside the player's team; empty without one. After a fight also how often he has helped: "#2".
std::string GetManagerInfo(int powerStatsCount = -1);
std::string GetManagerInfoWithSet(int powerStatsCount);
/// "Win", "Loss", or "Quit" where he has left.
const char* ResultOfFight(bool isWon);
/// -1 by holding the opponent, 0 to 3 by how special the last blow was, else 99.
std::string GetWinBy();
/// "STEAL_HEALTH|COMBO", a field for each of up to eight; empty where there are none, or more.
std::string GetAbilityStrings(const DynamicAbility& ability);

/// What a won fight brings for sure, with what a belt adds to it.
struct FightPay
{
    int things = 0, beltThings = 0;
    int xp = 0, beltXp = 0;
    int gold = 0, cash = 0;
    bool hasBelt = false;
    std::string belts; // "1|YES"
};
FightPay PayOf(const NodeFight& fight, eGameMode mode);

}
