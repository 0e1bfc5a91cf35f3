// What the game offers at certain moments: one product, or a choice of two, and to whom, how often and for how long.
#pragma once

#include "shop/StoreDataItem.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

enum class eIngameOfferPlacement : int
{
    STORY_END,
    VAULT,
    HOME_SCREEN,
    FTUE_END,
    STORY_START,
    EVENT_START,
    LAYERED_HOME_SCREEN,
    EVENT_CHARACTER_UPSALE,
    PVP_CHARACTER_UPSALE,
    CHARACTER_RANKUP,
    STORE, // the moment at which the store lists all running offers
    CHARACTER_OVERDRIVE,
    CHARACTER_SKILL,
    SURPRISE_FIGHT,
    LEVEL_UP,
    PURCHASED, // the moment after the purchase of another product
    EXPIRED    // the moment at which another offer has expired without a purchase
};

enum class eInstallDays : int
{
    GREATER,
    LESS,
    EQUALS,
    RANGE
};

/// Which property of the player's wrestlers is compared with what a mode requires.
enum class eEligibilityType : int
{
    NONE = -1,
    RARITY,
    COLOR,
    SHOWTYPE,
    OVERDRIVE,
    CHARACTERS
};

/// A moment of the game at which an offer may be made, with the details that its placement needs.
struct OfferMoment
{
    eIngameOfferPlacement placement = eIngameOfferPlacement::HOME_SCREEN;
    int season = -1;
    int episode = -1;
    bool isLastEpisode = false;
    std::string eventId;
    int difficulty = -1;
    int rarity = -1;
    int color = -1;
    int rank = -1;
    int character = -1;
    int level = -1;
    std::vector<int> rarities, colors, shows;
    std::string onlyProduct; // if set, only offers that sell this starter pack fit the moment
};

struct IngameOfferItem
{
    int m_OfferId = -1;
    std::vector<StoreDataItem> m_lstStoreDataItem;
    eIngameOfferPlacement m_OfferPlacement = eIngameOfferPlacement::HOME_SCREEN;

    // How often the offer may run, and for how long; below 1 means no limit
    int m_maxLifeTimeCount = 0;
    int m_lifeTimeFrequency = 0; // n, if the offer begins only at every n-th opportunity
    float m_DurationHrs = 0.0f;
    int m_Count = 1;       // how often the offer is shown at most between a start of the game and its end
    int m_SessionFreq = 1; // n, if the offer appears only in every n-th session
    int m_ShowAfterSessions = 0;
    // hours for which the offer can be shown; a pause of m_CoolDownHrs follows, and then the same again
    float m_ActiveHrs = 0.0f;
    float m_CoolDownHrs = 0.0f;

    // The following members decide which players get the offer
    int m_minLevel = 0;
    int m_maxLevel = 0;
    ePlayerSpendingType m_playerType = ePlayerSpendingType::ALL;
    int fromAmt = 0;
    int toAmt = 0;
    eInstallDays m_InstalledDays_Type = eInstallDays::GREATER;
    int m_InstalledDays_Range1 = 0;
    int m_InstalledDays_Range2 = 0;
    int m_InactiveDays = 0; // number of days for which the player must have stayed away before the offer appears
    int64_t m_fromEpoch = 0;
    int64_t m_toEpoch = 0;
    int m_VUD_AB_Group = 0;
    std::vector<eTierOfCountry> m_TierList;

    // Details of the moment at which the offer appears
    int m_SeasonNo = 0;
    int m_UnlockedEpisode = 0; // the episode that the player has just opened; -1: the season's last one
    int m_StoryStartSeasonNo = 0;
    int m_StoryStartEpisode = 0;
    std::string m_EventId;
    int m_EventDifficulty = 0;
    int m_Rarity = 0;
    bool m_isClassSpecific = false;
    int m_StarSuperstarClass = 0;
    int m_StarSuperstarRank = 2;
    int eCharName = 0;
    int m_LevelUpNo = 0;
    std::string m_PurchasedProductId;
    bool m_isOfferNotPurchased = false;
    eEligibilityType m_eligibility = eEligibilityType::RARITY;
    std::vector<int> m_RarityList, m_ColorList, m_showTypeList;
    std::string m_ImageUrl;

    /// Whether the offer fits the moment. Conditions on purchases aren't checked here.
    bool FitsMoment(const OfferMoment& moment) const;
    bool IsForPlayer() const;
    /// Returns the text by which purchases of the offer's products can be recognised, such as "INGAME_OFFER_7".
    std::string Payload() const;
    /// Returns the id of the offer to which the payload belongs. Absent for products that are sold without an offer.
    static std::optional<int> IdOf(const std::string& payload);
    std::string ProductId() const { return m_lstStoreDataItem.empty() ? "" : m_lstStoreDataItem.front().m_ItemID; }
    void Describe(Fields& f);
};
