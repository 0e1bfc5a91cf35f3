#include "shop/offers/GoldOffers.h"

#include "core/helpers/WeightedDraw.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/rewards/Givable.h"
#include "player/rewards/RewardAnalyser.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/CoolDown.h"
#include "shop/offers/OfferManager.h"

#include <algorithm>

static constexpr const char* _offSep = "02;";

void TierRewards::Describe(Fields& f) { MEMBERS(f, m_ValueTier, m_XpRequired, m_XpMaxCap, m_GoldValue, m_Weight); }
void TitleRewardGroup::Describe(Fields& f) { MEMBERS(f, m_CostBase, m_Weight, m_ListOfTiers, m_RewardList); }

const GoldOffers& GoldOffers::OfTitleMatches() { return OfferManager::Instance().ofTitleMatches; }
const GoldOffers& GoldOffers::OfUpgrades() { return OfferManager::Instance().ofUpgrades; }

bool GoldOffers::AreEnabled() const { return GameBalancingPlugin::GetVariableValue(m_switch) == "1"; }

// --- Drawing

/// A reward that can be drawn for an offer: its group, the tier that gives its price, and the reward itself.
struct Choice
{
    const TitleRewardGroup* group;
    const TierRewards* tier;
    const RewardItemOption* option;
    float weight;
};

template <class List, class Weight> static float SumOf(const List& list, Weight weight)
{
    float sum = 0.0f;
    for (const auto& one : list) sum += one.*weight;
    return sum > 0.0f ? sum : 1.0f;
}

static std::vector<Choice> ChoicesFor(const DataTable<TitleRewardGroup>& groups, int level)
{
    std::vector<Choice> choices;
    for (const TitleRewardGroup& group : groups) {
        const std::vector<RewardItemOption>& options = group.m_RewardList.m_rewardItemOptionList;
        // A group's weight is divided among its tiers and options, so that groups with many of them aren't drawn more
        // often.
        const float part = group.m_Weight / SumOf(group.m_ListOfTiers, &TierRewards::m_Weight) /
                           SumOf(options, &RewardItemOption::m_probability);
        for (const TierRewards& tier : group.m_ListOfTiers)
            for (const RewardItemOption& option : options)
                if (tier.IsFor(level))
                    choices.push_back({&group, &tier, &option, part * tier.m_Weight * option.m_probability});
    }
    return choices;
}

std::optional<TitleMatchOfferItem> GoldOffers::GenerateTitleOffer(int count) const
{
    int level = PlayerData::Level();
    std::vector<Choice> choices = ChoicesFor(m_groups, level);
    if (choices.empty()) return std::nullopt;
    TitleMatchOfferItem offer;
    while (count-- > 0 && !choices.empty()) {
        Choice drawn = *DrawByWeight(choices, [](const Choice& choice) { return choice.weight; });
        std::erase_if(choices,
                      [&](const Choice& it) { return it.option->m_rewardItem.IsSame(drawn.option->m_rewardItem); });
        std::optional<RewardItem> reward = drawn.option->GetRewardItem(level);
        if (!reward) continue;
        offer.CostBase += drawn.group->m_CostBase;
        offer.CostTotal += drawn.tier->m_GoldValue;
        offer.RewardTiers.push_back(drawn.tier->m_ValueTier);
        offer.RewardsItemList.push_back(std::move(*reward));
    }
    return offer;
}

std::optional<TitleMatchOfferItem> GoldOffers::GetUpgradeOffer(bool force)
{
    const int64_t minutes = GameBalancingPlugin::GetVariableValue("UPGRADE_OFFERS_DURATION_MINS", 3);
    const CoolDown pause{"UPGRADE_OFFER_DISPLAY_TIME", minutes * 60};
    const int64_t now = GameManager::TimeInSeconds();
    if (!force && !pause.IsOver(now)) return std::nullopt;
    std::optional<TitleMatchOfferItem> offer = OfUpgrades().GenerateTitleOffer(1);
    if (!offer || !offer->Valid()) return std::nullopt;
    pause.Begin(now);
    return offer;
}

// --- One offer

/// Whether the player can still accept the offer: it hasn't been bought or refused, and the tables know all its items,
/// although it may come from an old save.
bool TitleMatchOfferItem::Valid() const
{
    return !isPurchased && !isRefused && CostBase != 0 && CostTotal != 0 && !RewardsItemList.empty() &&
           std::ranges::all_of(RewardsItemList, [](const RewardItem& reward) {
               return IsGivable({reward.m_ItemCategory, reward.m_subType1, reward.m_subType2});
           });
}

bool TitleMatchOfferItem::Buy()
{
    if (!Valid()) return false;
    // If the player has too little gold, the store doesn't sell any here. So there is no answer to wait for, and
    // AttemptDebit calls `take` before it returns.
    const auto take = [this](bool isPaid) { isPurchased = isPaid; };
    PlayerData::Current().m_wallet.AttemptDebit(eCurrency::Gold, CostTotal, "OFFER", take);
    if (isPurchased) RewardAnalyser::ProcessRewardList(RewardsItemList, 1.0f, "OFFER");
    return isPurchased;
}

std::string TitleMatchOfferItem::Pack() const
{
    std::vector<std::string> tiers, rewards;
    for (int tier : RewardTiers) tiers.push_back(std::to_string(tier));
    for (const RewardItem& reward : RewardsItemList) rewards.push_back(reward.Pack());
    const std::string parts[] = {isPurchased ? "1" : "0", std::to_string(CostBase), std::to_string(CostTotal),
                                 Text::Join(tiers, "|"), Text::Join(rewards, "|")};
    return Text::Join(parts, _offSep) + _offSep;
}

std::shared_ptr<TitleMatchOfferItem> TitleMatchOfferItem::Read(const std::string& text)
{
    const auto offer = text.empty() ? nullptr : std::make_shared<TitleMatchOfferItem>();
    if (offer) offer->Load(text);
    return offer;
}

void TitleMatchOfferItem::Load(const std::string& text)
{
    if (text.empty()) return;
    std::vector<std::string> parts = Text::Split(text, _offSep);
    parts.resize(5);
    *this = {.isPurchased = parts[0] == "1",
             .CostBase = Text::ToInt(parts[1]).value_or(0),
             .CostTotal = Text::ToInt(parts[2]).value_or(0)};
    for (const std::string& tier : Text::SplitWithoutEmpty(parts[3], "|"))
        RewardTiers.push_back(Text::ToInt(tier).value_or(0));
    for (const std::string& reward : Text::SplitWithoutEmpty(parts[4], "|")) RewardsItemList.emplace_back(reward);
}
