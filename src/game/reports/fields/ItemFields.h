// Items and lists of rewards in the format of reports. Bars separate the parts of one item, double bars separate items.
// A list that fills several fields of an analytics event has one text for each field.
#pragma once

#include "items/ItemId.h"
#include "items/ItemNames.h"
#include "items/RewardItem.h"

#include <string>
#include <vector>

class EpisodeNode;
class EventData;
struct QVAEvent;

namespace QVA {

using Items = std::vector<RewardItem>;
using Fields = std::vector<std::string>;

/// The name of the item's first or second subtype, for rewards, contents of cases and products.
template <int which, class Item> std::string SubtypeName(const Item& item)
{
    return Utility::GetSubtypeName(item.m_ItemCategory, which, which == 1 ? item.m_subType1 : item.m_subType2);
}

/// The item and its quantity. For a material that raises levels: its class and tier, how many there are, and the value
/// of a single one, such as "BRAWLER|TIER_2|5|500".
std::string GetItemNameQty(const RewardItem& item);
/// The item in the format that reports about adverts use.
std::string GetItemNameQtyFull(const RewardItem& item);
/// The name of an item's subtype, in lower case: that of `subtype1` if `subtype` is 1, otherwise that of `subtype2`.
/// Empty if the category has no such names.
std::string GetSubTypeName(int subtype, eItemCategory category, int subtype1, int subtype2);
std::string GetItemNameQtyForList(const Items& items);
/// "Team_Select_" followed by the show that the player has joined.
std::string GetTeamSelectString();

// --- The contents of rewards, one text for each field. For events that need a team of their own, the team is included.

Fields GetParamList_RewardOthers(const Items& rewards, const EventData* event = nullptr);
// The materials for wrestlers' levels, one text for each field; empty for fields without content.
Fields GetParamList_RewardLvlUp(const Items& rewards, const EventData* event = nullptr);
Fields GetParamList_RewardRankUp(const Items& rewards, const EventData* event = nullptr);
Fields GetParamList_RewardRankUp_TagNew(const Items& rewards, const EventData* event = nullptr);
Fields GetParamList_RewardAll_FTUE(const Items& rewards);
Fields GetParamList_RewardOthers_1v1(const Items& rewards);
Fields GetParamList_RewardOthers_MileStoneTagNew(const Items& rewards);
Fields GetParamList_RewardOthers_RankTagNew(const Items& rewards);
std::string GetParamList_RewardShardKeys(const Items& rewards);
std::string GetParamList_RewardCurrency(const Items& rewards);

/// The items of these categories, in that order. SKILL_MATERIAL_SMASH also stands for SKILL_MATERIAL_STEAL.
Items Select(const Items& rewards, std::initializer_list<eItemCategory> categories);
int XpIn(const Items& rewards);
/// Whether the reward is Gold or Cash.
bool IsCoin(const RewardItem& item);
/// Adds up materials of the same kind and tier, and sorts them by kind and tier.
Items Aggregated(const Items& rewards, eItemCategory category);
Items OfSubtype2(const Items& rewards, int subtype2);

/// Puts the reward and its quantity into four fields, beginning with `place`.
void PutReward(Fields& fields, size_t place, const RewardItem& reward);
/// Adds the currency, the amount, and the player's balance. The balance includes `alsoComing`, money that the player
/// will get in a moment.
void PutMoney(QVAEvent& event, int currency, int64_t amount, int64_t alsoComing = 0);
inline void PutMoney(QVAEvent& event, const RewardItem& money, int64_t alsoComing = 0)
{
    PutMoney(event, money.m_subType1, money.m_quantity, alsoComing);
}

/// Sends the analytics event once for every four rewards, and at least once.
void OnRecieveReward(const QVAEvent& event, const Items& rewards);

/// How many of this item the player has in the inventory and in the stash. In the stash, each entry counts as one.
int GetItemQuantity(const ItemId& item);
int GetStashItemCount(const ItemId& item);

/// "|OR GATE" if one of several rules is enough for entering the node.
std::string GetOrGateSuffix(const EpisodeNode* targetNode);
/// Which set of managers the game offers to this player, for example "_SET2"; empty for the usual set.
std::string GetManagerSetSuffix();

}
