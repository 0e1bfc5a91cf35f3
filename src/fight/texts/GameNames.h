// The names of the game's modes, fights, characters and items, as players read them. The text is empty if there is no
// name.
#pragma once

#include <string>
#include <vector>

class ItemInfo;
enum class eCharacterColors : int;
enum class eCharacterNames : int;
enum class eCharacterTag : int;
enum class eFightType : int;
enum class eGameMode : int;
enum class eItemCategory : int;
enum class eMatchType : int;
enum class eMoveGender : int;
enum class eMoveType : int;
enum class eRarity : int;
enum class eShowType : int;
enum class eTalentNotification : int;

namespace GameTexts {

std::string GetModeName(eGameMode mode);
std::string GetFightTypeOnly(eFightType type); // Returns the size and kind of a fight, such as "2 v 2, title".
std::string GetMatchFightName(eFightType type);
std::string GetMatchFightInfo(eFightType type);
std::string GetMatchTypeName(eMatchType type);
std::string GetMatchTypeInfo(eMatchType type, bool isInHell = false);
/// The name of a kind of move, in a form that fits as the object of a sentence: "a charge".
std::string GetLastMoveName(eMoveType type);

std::string GetRarityName(eRarity rarity);
std::string GetClassName(eCharacterColors color);
std::string GetShowTypeName(eShowType show);
std::string GetTagTypeName(eCharacterTag tag);
std::string GetGenderName(eMoveGender gender);

/// The name; for characters who aren't in the roster, the enumerator's name.
std::string GetCharacterName(eCharacterNames name);
std::string GetCharacterNameWithClass(eCharacterNames name, bool matchExactCharacter);

/// Returns the names of all values of the list, such as "One / Two".
template <class T> std::string Joined(const std::vector<T>& list, std::string (*nameOf)(T))
{
    std::string joined;
    for (T one : list) joined += (joined.empty() ? "" : " / ") + nameOf(one);
    return joined;
}
std::string GetCharacterNameWithClassMultiple(const std::vector<eCharacterNames>& names, bool matchExactCharacter);

std::string GetItemCatName(const ItemInfo& item);
std::string GetItemCatName(eItemCategory category, int subtype1, int subtype2);
std::string GetTalentNotificationName(eTalentNotification notification);

}
