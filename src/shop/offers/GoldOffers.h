// Bundles of rewards for gold, drawn anew each time: before title fights, and after progress in a mode.
#pragma once

#include "core/data/DataTable.h"
#include "items/Reward.h"

#include <optional>

struct TierRewards
{
    int m_ValueTier = 0;
    int m_XpRequired = 0; // of the player's level
    int m_XpMaxCap = 0;   // below 1: any
    int m_GoldValue = 0;
    float m_Weight = 0.0f;

    bool IsFor(int level) const { return level >= m_XpRequired && (m_XpMaxCap < 1 || level <= m_XpMaxCap); }
    void Describe(Fields& f);
};

struct TitleRewardGroup
{
    int m_CostBase = 0; // what its reward would cost by itself
    float m_Weight = 0.0f;
    std::vector<TierRewards> m_ListOfTiers;
    RewardList m_RewardList;

    void Describe(Fields& f);
};

struct TitleMatchOfferItem
{
    bool isPurchased = false;
    bool isRefused = false; // for this run of the game: he isn't asked after each defeat
    int CostBase = 0;
    int CostTotal = 0; // in gold
    std::vector<int> RewardTiers;
    std::vector<RewardItem> RewardsItemList;

    bool Valid() const;
    /// False where he can't pay, and is told where gold comes from, or has bought it.
    bool Buy();
    std::string Pack() const;
    void Load(const std::string& text);
    /// An empty text stands for none.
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
    /// Of this run of the game, as the next.
    static const GoldOffers& OfTitleMatches();
    static const GoldOffers& OfUpgrades();
    /// Of upgrades, there is one every few minutes.
    static std::optional<TitleMatchOfferItem> GetUpgradeOffer(bool force = false);

    /// Whether the server wants players to see them. For the screens that would show one.
    bool AreEnabled() const;
    /// With so many different rewards; with fewer where there are no more. Absent where nothing is for his level.
    std::optional<TitleMatchOfferItem> GenerateTitleOffer(int count) const;

private:
    const char* m_switch;
    DataTable<TitleRewardGroup> m_groups;
};
