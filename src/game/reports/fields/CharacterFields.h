// Wrestlers as reports write them. The parts of one stand between bars, several wrestlers between double ones.
#pragma once

#include <string>
#include <vector>

class CharacterDetails;
enum class eCharacterNames : int;
enum class eShowType : int;

namespace QVA {

/// Name, rarity, rating, rank and level.
std::string GetCharacterInfo(const CharacterDetails& character);
// Those are empty for nobody.
/// That, and his gender, class and shows.
std::string GetCharacterInfo1(const CharacterDetails* character);
/// Name, rarity, rank, rarity once more, and gender.
std::string GetCharacterInfo2(const CharacterDetails* character);
/// Name, rarity, rating, gender, class, shows and overdrive level.
std::string GetCharInfoString(const CharacterDetails* character);
/// Up to the first one missing, with the health that each has left.
std::string GetCharactersInfo(const std::vector<const CharacterDetails*>& team, bool replaceRatingWithRarity);
/// Five at a time, by their numbers; empty behind the last one.
std::string GetCharacterGroup(const std::vector<eCharacterNames>& characters, int index);
/// "SKELDA_ICONS"
std::string GetCharShowTypeInfo(const CharacterDetails& character, const char* between = "_");
/// "SK"; "NULL" for most shows.
std::string GetShowTypeString(eShowType type);

}
