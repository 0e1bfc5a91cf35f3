/*
 * Turns a prize's JSON entry into an RwdData and answers questions about the result. Read takes
 * the name and the condition text, has RwdCondition parse that text, and passes each reward to
 * ParseReward. ParseReward finds the item's category first, because the category decides through
 * the subtypes table how the two subtype names become numbers. An unknown item is merely left out,
 * while an unreadable condition or amount rejects the whole prize.
 */
#include "modes/events/RwdData.h"

#include "items/kinds/GachaType.h"
#include "items/kinds/eAllianceHealKitType.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eEnergyMode.h"
#include "items/kinds/eEnergyRefillsTypes.h"
#include "items/kinds/eGachaSharedKeysType.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eMgrRankUpTier.h"
#include "items/kinds/eProfileIcon.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"
#include "items/kinds/eTierType.h"
#include "items/kinds/eTitle.h"
#include "items/kinds/eVSBoostID.h"
#include "modes/events/EventReader.h"
#include "player/rewards/RewardLedger.h"

#include <algorithm>

namespace {

using enum eItemCategory;
using Subtype = int (*)(const std::string& name);

/// Reads an enumerator's name or number; -1 if there is no such enumerator.
template <class E, E end = E::MAX> int NumberOf(const std::string& name)
{
    // The name may also be a number, so a value at or beyond the enum's end marker has to be
    // turned away here.
    const E value = Utility::ParseEnum(static_cast<E>(-1), name);
    return value < end ? static_cast<int>(value) : -1;
}
int CurrencyNumber(const std::string& name) { return static_cast<int>(EventReader::CurrencyOf(name, false)); }
/// The kind of energy that a refill is for. If none is named, it is the usual kind.
int EnergyNumber(const std::string& name) { return std::max(NumberOf<eEnergyMode>(name), 0); }
int SharedKeysNumber(const std::string& name)
{
    // Unlike in NumberOf, a name that isn't recognised falls back to STAR5_S_KEYS, not to -1. Only
    // a number from MAX on gives -1.
    const eGachaSharedKeysType keys = Utility::ParseEnum(eGachaSharedKeysType::STAR5_S_KEYS, name);
    return keys < eGachaSharedKeysType::MAX ? static_cast<int>(keys) : -1;
}
/// Returns the number for the way in which a health kit heals: by a percentage of a wrestler's health, or by a fixed
/// number of points.
int HealValueNumber(const std::string& name)
{
    if (name == "HEALTH_PERCENTAGE" || name == "0") return 0;
    return name == "HEALTH_UNITS" || name == "1" ? 1 : -1;
}

int MultiplierNumber(const std::string& name) { return name == "MULTIPLIER_1" || name == "0" ? 0 : -1; }
/// Returns 1, the number of the only sponsor whose prizes the game's own tables describe; -1 for any other name.
int SponsorsNumber(const std::string& name) { return name == "1" ? 1 : -1; }
/// The number of a sponsor's item, which is written as "SponsorItem7" or as its number.
int SponsorItemNumber(const std::string& name)
{
    constexpr std::string_view beginning = "SponsorItem";
    constexpr int most = 100;
    // "SponsorItem7" and "7" both give 7. The range includes both ends, so "SponsorItem100" gives
    // 100 and "SponsorItem101" gives -1.
    const int number = Text::ToInt(name.starts_with(beginning) ? name.substr(beginning.size()) : name).value_or(-1);
    return number >= 0 && number <= most ? number : -1;
}

constexpr Subtype stars = NumberOf<eRarity>, colors = NumberOf<eCharacterColors>, tiers = NumberOf<eTierType>;

struct Subtypes
{
    eItemCategory category;
    // Stays null for a category with only one subtype; SubtypeNumber then gives -1.
    Subtype first, second = nullptr;
};
// Says how each category reads its subtypes. Enums whose end marker isn't called MAX must name it
// here. A category without a row keeps -1 for both subtypes, whatever its reward says.
constexpr Subtypes subtypes[] = {
    {CHARACTERS, NumberOf<eCharacterNames>, stars},
    {CHAR_LEVELUP_MATERIAL, tiers, colors},
    {CHAR_RANKUP_MATERIAL, tiers, NumberOf<eRankUpMaterialTypes, eRankUpMaterialTypes::LAST>},
    {CURRENCY, CurrencyNumber},
    {HEAL_REVIVE_KIT, NumberOf<eHealKitType, eHealKitType::MAX_COUNT>, HealValueNumber},
    {BOOSTS, NumberOf<eBoostID>},
    {GACHA, NumberOf<GachaType>},
    {GACHA_SHARDS, NumberOf<GachaType>},
    {ENERGY_REFILLS, NumberOf<eEnergyRefillsTypes, eEnergyRefillsTypes::LAST>, EnergyNumber},
    {OVERDRIVE_MATERIAL, stars, colors},
    {SKILL_MATERIAL_SMASH, stars, colors},
    {SKILL_MATERIAL_STYLE, stars, colors},
    {SKILL_MATERIAL_STEAL, stars, colors},
    {ALLIANCE_POINT_MULTIPLIER, MultiplierNumber},
    {ALLIANCE_HEAL_REVIVE_KIT, NumberOf<eAllianceHealKitType, eAllianceHealKitType::MAX_COUNT>, HealValueNumber},
    {AUTO_WIN_TICKET, NumberOf<eDifficulty>},
    {SPONSORED_EV_ITEM, SponsorsNumber, SponsorItemNumber},
    {CHAR_OUTFIT, NumberOf<eCharOutFitIDs, eCharOutFitIDs::Max>},
    {VERSUS_BOOST, NumberOf<eVSBoostID>},
    {GACHA_SHARED_KEYS, SharedKeysNumber},
    {TEAM_MANAGER, NumberOf<eTeamManagerName>},
    {MGR_CONTRACT_MATERIAL, NumberOf<eMgrContractMatTier>},
    {MGR_RANKUP_CARDS, NumberOf<eMgrRankUpTier>},
    {TITLE, NumberOf<eTitle>},
    {PROFILE_ICONS, NumberOf<eProfileIcon>},
};

int SubtypeNumber(Subtype subtype, const Json& name)
{
    // A subtype that the reward leaves out gives -1 without calling the reader.
    return subtype && !name.IsNull() ? subtype(Text::Trim(EventReader::TextOf(name))) : -1;
}

}

std::optional<RewardItem> RwdData::ParseReward(const Json& reward)
{
    RewardItem item(NONE, -1, -1, 0);
    const std::string category = Text::ToUpper(Text::Trim(reward["rwItem"].Text()));
    // An unknown name becomes NONE instead of an error, so Read can drop this reward and keep the
    // prize's others.
    item.m_ItemCategory = EnumFrom<eItemCategory>(category).value_or(NONE);
    if (!reward["qty"].IsNull()) {
        const std::optional<int> quantity = Text::ToInt(EventReader::TextOf(reward["qty"]));
        // A missing amount leaves the quantity at 0, but one that is present and no number makes
        // the reward absent.
        if (!quantity) return std::nullopt;
        item.m_quantity = *quantity;
    }
    if (const auto known = std::ranges::find(subtypes, item.m_ItemCategory, &Subtypes::category);
        known != std::end(subtypes)) {
        item.m_subType1 = SubtypeNumber(known->first, reward["subType1"]);
        item.m_subType2 = SubtypeNumber(known->second, reward["subType2"]);
    }
    if (!reward["group"].IsNull()) item.m_group = Text::Trim(EventReader::TextOf(reward["group"]));
    return item;
}

std::optional<RwdData> RwdData::Read(const Json& entry)
{
    RwdData data;
    if (!entry["id"].IsNull()) data.name = Text::Trim(EventReader::TextOf(entry["id"]));
    if (!entry["cond"].IsNull()) data.cond = Text::Trim(EventReader::TextOf(entry["cond"]));
    std::optional<std::vector<RwdCondition>> conditions = RwdCondition::ParseList(data.cond);
    if (!conditions) return std::nullopt;
    data.conditions = std::move(*conditions);
    // The id belongs to the whole prize, so each condition gets it, which makes them all depend on
    // the alliance's target. This must follow the parsing, which fills the list.
    if (!entry["coop_id"].IsNull())
        for (RwdCondition& condition : data.conditions)
            condition.coop_id = Text::Trim(EventReader::TextOf(entry["coop_id"]));

    Json::Items rewards = entry["rwds"].AllItems();
    // Rewards may stand in the list "rwds", alone in "rwd", or in both; the single one comes last.
    // If there is no "rwd", the added entry gets the category NONE and is dropped below.
    rewards.push_back(entry["rwd"]);
    for (const Json& reward : rewards) {
        const std::optional<RewardItem> item = ParseReward(reward);
        // This comes before the check of the category, so a bad amount rejects the prize even if
        // the item is unknown.
        if (!item) return std::nullopt;
        if (item->m_ItemCategory != NONE) data.rewards.push_back(*item);
    }
    return data;
}

// Read doesn't set the key, so it has to be filled in before this can find the prize's payment.
bool RwdData::bRewarded() const { return RewardLedger::Current().IsPaid(key); }

const RwdCondition& RwdData::First() const
{
    // Static, since a reference to it is returned. Without conditions, Limit() is therefore 0 and
    // DependsOnTarget() false.
    static const RwdCondition none;
    return conditions.empty() ? none : conditions.front();
}

std::optional<double> RwdData::MissingScore(double score) const
{
    // Gives the limit itself, not the gap: with "score;>=;2500" and 1800 points the result is
    // 2500, not 700. Conditions on rank, percent or profile are passed over, and the first score
    // condition that fails decides.
    for (const RwdCondition& condition : conditions)
        if (condition.IsScoreRanking() && !condition.IsEligible(score)) return condition.limit;
    return std::nullopt;
}
