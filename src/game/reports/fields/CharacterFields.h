// Wrestlers in the format of reports. Bars separate the parts of one wrestler, double bars separate wrestlers.
#pragma once

#include <string>
#include <vector>

class CharacterDetails;
enum class eCharacterNames : int;
enum class eShowType : int;

namespace QVA {

/// Name, rarity, rating, rank and level.
std::string GetCharacterInfo(const CharacterDetails& character);
// The functions below return an empty text for null.
/// Like GetCharacterInfo, with gender, class and shows.
std::string GetCharacterInfo1(const CharacterDetails* character);
/// Name, rarity, rank, rarity once more, and gender.
std::string GetCharacterInfo2(const CharacterDetails* character);
/// Name, rarity, rating, gender, class, shows and overdrive level.
std::string GetCharInfoString(const CharacterDetails* character);
/// All members up to the first missing one, with the health that each has left.
std::string GetCharactersInfo(const std::vector<const CharacterDetails*>& team, bool replaceRatingWithRarity);
/// The numbers of five characters from the list: the first five for index 0, the next five for index 1. Empty after the
/// last one.
std::string GetCharacterGroup(const std::vector<eCharacterNames>& characters, int index);
/// The shows to which the character belongs, for example "SKELDA_ICONS".
std::string GetCharShowTypeInfo(const CharacterDetails& character, const char* between = "_");
/// The short name of a show, for example "SK"; "NULL" for most shows.
std::string GetShowTypeString(eShowType type);

}
