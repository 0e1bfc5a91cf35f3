// Names and ids of items. An item is given by its category and two subtypes, whose meaning depends on the category.
// Also tells what a list of rewards always gives.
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

/// Returns the item's key, such as "char_rankup_material.tier_2.brawler"; "Invalid XP" for items without a key.
std::string GetItemKey(eItemCategory eCat, int Subtype1, int Subtype2);
/// The id in the price catalogue: the application's identifier, followed by the item's key.
std::string GetProductId(eItemCategory eCat, int Subtype1, int Subtype2);
/// Returns the item's id in the price catalogue. For energy refills, the id doesn't contain the mode.
std::string GetProductId(const ItemInfo& info);
/// Sets `st1` and `st2` to the names of the item's subtypes, or to their numbers if they have no names.
void SetSubtypeStrings(const GachaItem& item, std::string& st1, std::string& st2);
void SetSubtypeStrings(const RewardItem& item, std::string& st1, std::string& st2);
/// Returns the name of a subtype whose number is `value`; `which` is 1 for the first subtype and 2 for the second.
/// Empty if the category has no such subtype.
std::string GetSubtypeName(eItemCategory category, int which, int value);
/// Returns the number of the subtype that has this name or number; absent if there is none.
std::optional<int> GetSubtype(eItemCategory category, int which, const std::string& name);
std::string GetZOZPurchaseType(eItemCategory eCat, int Subtype1, int Subtype2); // At rest: reports to a vendor
std::string GetZOZPurchaseId(eItemCategory eCat, int Subtype1, int Subtype2);   // At rest: reports to a vendor
ItemInfo GetItemInfoFromQVItem(const QV_Item& item);                            // At rest: nothing calls this yet
/// Returns the rewards that are always given. Their amounts are multiplied and rounded down.
std::vector<RewardItem> GenerateValidRewardList(const std::vector<RewardItem>& rewards, float a_multiplier);

}
