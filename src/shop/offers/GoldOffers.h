// Bundles of rewards that are sold for gold and drawn anew each time: before title fights, and after progress in a
// mode.
#pragma once

#include "core/data/DataTable.h"
#include "items/Reward.h"

#include <optional>

struct TierRewards
{
    int m_ValueTier = 0;
    int m_XpRequired = 0; // lowest level at which players get these rewards
    int m_XpMaxCap = 0;   // highest level at which players get these rewards; below 1: no limit
    int m_GoldValue = 0;
    float m_Weight = 0.0f;

    bool IsFor(int level) const { return level >= m_XpRequired && (m_XpMaxCap < 1 || level <= m_XpMaxCap); }
    void Describe(Fields& f);
};

struct TitleRewardGroup
{
    int m_CostBase = 0; // price of a reward from this group, before the discount
    float m_Weight = 0.0f;
    std::vector<TierRewards> m_ListOfTiers;
    RewardList m_RewardList;

    void Describe(Fields& f);
};

struct TitleMatchOfferItem
{
    bool isPurchased = false;
    // whether the player has refused the offer. Then it isn't repeated after each defeat, until the game ends.
    bool isRefused = false;
    int CostBase = 0;
    int CostTotal = 0; // price of the whole offer in gold
    std::vector<int> RewardTiers;
    std::vector<RewardItem> RewardsItemList;

    bool Valid() const;
    /// Sells the offer for gold. Returns false if the player can't pay, in which case the game tells where to get gold,
    /// or has bought it already.
    bool Buy();
    std::string Pack() const;
    void Load(const std::string& text);
    /// Returns the offer as text; empty if there is no offer.
    static std::string Pack(const std::shared_ptr<TitleMatchOfferItem>& offer) { return offer ? offer->Pack() : ""; }
    static std::shared_ptr<TitleMatchOfferItem> Read(const std::string& text);
};

class GoldOffers
{
public:
    GoldOffers(const char* file, const char* remoteSwitch) : m_switch(remoteSwitch), m_groups(file, "m_ListOfTiers")
    {
        m_groups.Load();
    }
    /// Returns the running game's offers before title fights.
    static const GoldOffers& OfTitleMatches();
    static const GoldOffers& OfUpgrades();
    /// Returns an offer after progress in a mode. Absent if another one has appeared in the last few minutes, unless
    /// `force` is set.
    static std::optional<TitleMatchOfferItem> GetUpgradeOffer(bool force = false);

    /// Whether the server has switched these offers on. The game asks this before it shows one.
    bool AreEnabled() const;
    /// Returns an offer with `count` different rewards, or fewer if there aren't that many. Absent if there is nothing
    /// for the player's level.
    std::optional<TitleMatchOfferItem> GenerateTitleOffer(int count) const;

private:
    const char* m_switch;
    DataTable<TitleRewardGroup> m_groups;
};
