// Items, and lists of rewards, as reports write them. The parts of one item stand between bars, items between double
// ones; a list that fills several fields of an event has one text for each.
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

/// What its first or second subtype is called: of rewards, and of what is in cases and the store.
template <int which, class Item> std::string SubtypeName(const Item& item)
{
    return Utility::GetSubtypeName(item.m_ItemCategory, which, which == 1 ? item.m_subType1 : item.m_subType2);
}

/// "BRAWLER|TIER_2|5|500": a material with its number and what one of them is worth.
std::string GetItemNameQty(const RewardItem& item);
/// As reports of adverts have it.
std::string GetItemNameQtyFull(const RewardItem& item);
/// Of the first or second subtype, in lower case; empty where the category has none.
std::string GetSubTypeName(int subtype, eItemCategory category, int subtype1, int subtype2);
std::string GetItemNameQtyForList(const Items& items);
/// "Team_Select_" and the show that the player belongs to.
std::string GetTeamSelectString();

// --- What a reward brings, one text for each field. An event that asks for a team of one's own adds which one it is.

Fields GetParamList_RewardOthers(const Items& rewards, const EventData* event = nullptr);
// Those are empty where they have nothing to tell.
Fields GetParamList_RewardLvlUp(const Items& rewards, const EventData* event = nullptr);
Fields GetParamList_RewardRankUp(const Items& rewards, const EventData* event = nullptr);
Fields GetParamList_RewardRankUp_TagNew(const Items& rewards, const EventData* event = nullptr);
Fields GetParamList_RewardAll_FTUE(const Items& rewards);
Fields GetParamList_RewardOthers_1v1(const Items& rewards);
Fields GetParamList_RewardOthers_MileStoneTagNew(const Items& rewards);
Fields GetParamList_RewardOthers_RankTagNew(const Items& rewards);
std::string GetParamList_RewardShardKeys(const Items& rewards);
std::string GetParamList_RewardCurrency(const Items& rewards);

/// Their items of those categories, in that order; of skill materials, those for blows stand for those that steal, too.
Items Select(const Items& rewards, std::initializer_list<eItemCategory> categories);
int XpIn(const Items& rewards);
/// Gold or Cash.
bool IsCoin(const RewardItem& item);
/// Materials of one kind and tier together, by kind and then by tier.
Items Aggregated(const Items& rewards, eItemCategory category);
Items OfSubtype2(const Items& rewards, int subtype2);

/// What it is, and how many, in four fields from that place on.
void PutReward(Fields& fields, size_t place, const RewardItem& reward);
/// Behind the event: the currency, how much, and what the wallet holds of it, with what is still to come.
void PutMoney(QVAEvent& event, int currency, int64_t amount, int64_t alsoComing = 0);
inline void PutMoney(QVAEvent& event, const RewardItem& money, int64_t alsoComing = 0)
{
    PutMoney(event, money.m_subType1, money.m_quantity, alsoComing);
}

/// Sends the event once for each four of them, with what they are, and at least once.
void OnRecieveReward(const QVAEvent& event, const Items& rewards);

/// In the inventory and in the stash. Of the latter, each entry counts once.
int GetItemQuantity(const ItemId& item);
int GetStashItemCount(const ItemId& item);

/// "|OR GATE" where one of several rules is enough to come to the node.
std::string GetOrGateSuffix(const EpisodeNode* targetNode);
/// "_SET2"
std::string GetManagerSetSuffix();

}
