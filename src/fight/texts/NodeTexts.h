// Texts about the conditions for entering a node of a map, or for opening a gate on the map.
#pragma once

#include "fight/texts/GameNames.h"

enum class eFightGender : int;

namespace GameTexts {

using Rarities = std::vector<eRarity>;
using Classes = std::vector<eCharacterColors>;
using Shows = std::vector<eShowType>;
using Tags = std::vector<eCharacterTag>;
using Names = std::vector<eCharacterNames>;

std::string GetNodeRequirementRarityCharacter(const Rarities& rarities, const Names& names, bool isGate,
                                              bool matchExactCharacter);
std::string GetNodeRequirementRarity(const Rarities& rarities, bool isGate);
std::string GetNodeRequirementOverdrive(const Rarities& rarities, bool isGate);
std::string GetNodeRequirementClass(const Classes& classes, bool isGate);
std::string GetNodeRequirementShow(const Shows& shows, bool isGate);
std::string GetNodeRequirementTag(const Tags& tags, bool isGate);
std::string GetNodeRequirementCharacter(const Names& names, bool isGate, bool matchExactCharacter);
std::string GetNodeRequirementGender(eMoveGender gender, bool isGate);
std::string GetNodeRequirementGender(eFightGender gender);
// Ranks and levels count from 0; the player reads them from 1.
std::string GetNodeRequirementRankLevel(int rank, int level);
std::string GetNodeRequirementRank(int rank);
std::string GetNodeRequirementLevel(int level);

}
