// Names and ids of items: a category and two subtypes, whose meaning depends on it. And what a list of rewards is sure
// to give.
#pragma once

#include <optional>
#include <string>
#include <vector>

class GachaItem;
class ItemInfo;
class RewardItem;
enum class eItemCategory : int;
struct QV_Item;

namespace Utility {

/// "char_rankup_material.tier_2.brawler"; "Invalid XP" for what can't be named so.
std::string GetItemKey(eItemCategory eCat, int Subtype1, int Subtype2);
/// As the price catalogue names it: the item's key behind the application's identifier.
std::string GetProductId(eItemCategory eCat, int Subtype1, int Subtype2);
/// The same, but that energy refills lack their mode.
std::string GetProductId(const ItemInfo& info);
/// The names of the item's subtypes, or their numbers where they have none.
void SetSubtypeStrings(const GachaItem& item, std::string& st1, std::string& st2);
void SetSubtypeStrings(const RewardItem& item, std::string& st1, std::string& st2);
/// Of the first or second subtype, as its enumeration has it; empty where the category has none.
std::string GetSubtypeName(eItemCategory category, int which, int value);
/// By that name, or by its number; absent where there is none such.
std::optional<int> GetSubtype(eItemCategory category, int which, const std::string& name);
std::string GetZOZPurchaseType(eItemCategory eCat, int Subtype1, int Subtype2);
std::string GetZOZPurchaseId(eItemCategory eCat, int Subtype1, int Subtype2);
ItemInfo GetItemInfoFromQVItem(const QV_Item& item);
/// What is sure to be given, in amounts multiplied and cut to whole ones.
std::vector<RewardItem> GenerateValidRewardList(const std::vector<RewardItem>& rewards, float a_multiplier);

}
