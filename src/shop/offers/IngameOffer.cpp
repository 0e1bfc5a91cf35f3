#include "shop/offers/IngameOffer.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "shop/PriceTables.h"
#include "shop/offers/OssineStarterOffers.h"

#include <algorithm>

void IngameOfferItem::Describe(Fields& f)
{
    MEMBERS(f, m_OfferId, m_lstStoreDataItem, m_OfferPlacement, m_maxLifeTimeCount, m_lifeTimeFrequency, m_DurationHrs,
            m_Count, m_SessionFreq, m_ShowAfterSessions, m_ActiveHrs, m_CoolDownHrs, m_minLevel, m_maxLevel,
            m_playerType, fromAmt, toAmt, m_InstalledDays_Type, m_InstalledDays_Range1, m_InstalledDays_Range2,
            m_InactiveDays, m_fromEpoch, m_toEpoch, m_VUD_AB_Group, m_TierList);
    MEMBERS(f, m_SeasonNo, m_UnlockedEpisode, m_StoryStartSeasonNo, m_StoryStartEpisode, m_EventId, m_EventDifficulty,
            m_Rarity, m_isClassSpecific, m_StarSuperstarClass, m_StarSuperstarRank, eCharName, m_LevelUpNo,
            m_PurchasedProductId, m_isOfferNotPurchased, m_eligibility, m_RarityList, m_ColorList, m_showTypeList,
            m_ImageUrl);
}

// --- The text by which purchases name the offer. It counts offers from 1

static constexpr std::string_view payloadBeginning = "INGAME_OFFER_";

std::string IngameOfferItem::Payload() const { return std::string(payloadBeginning) + std::to_string(m_OfferId + 1); }

std::optional<int> IngameOfferItem::IdOf(const std::string& payload)
{
    if (!payload.starts_with(payloadBeginning)) return std::nullopt;
    return Text::ToInt(payload.substr(payloadBeginning.size())).value_or(0) - 1;
}

// --- Moments

static bool AreSame(const std::vector<int>& own, const std::vector<int>& asked)
{
    return own.size() == asked.size() &&
           std::ranges::all_of(own, [&](int value) { return std::ranges::count(asked, value) > 0; });
}

bool IngameOfferItem::FitsMoment(const OfferMoment& moment) const
{
    using enum eIngameOfferPlacement;
    bool isRarity = m_Rarity == moment.rarity, isClass = m_StarSuperstarClass == moment.color;
    switch (moment.placement) {
    case STORY_END:
        return m_SeasonNo == moment.season &&
               (m_UnlockedEpisode == -1 ? moment.isLastEpisode : m_UnlockedEpisode == moment.episode);
    case VAULT:
        return isRarity && (isClass || !m_isClassSpecific);
    case STORY_START:
        return m_StoryStartSeasonNo == moment.season && m_StoryStartEpisode == moment.episode;
    case EVENT_START:
        return m_EventId == moment.eventId && m_EventDifficulty == moment.difficulty;
    case EVENT_CHARACTER_UPSALE:
    case PVP_CHARACTER_UPSALE:
        if (m_eligibility == eEligibilityType::RARITY) return AreSame(m_RarityList, moment.rarities);
        if (m_eligibility == eEligibilityType::COLOR) return AreSame(m_ColorList, moment.colors);
        return m_eligibility != eEligibilityType::SHOWTYPE || AreSame(m_showTypeList, moment.shows);
    case CHARACTER_RANKUP:
        return isRarity && isClass && m_StarSuperstarRank == moment.rank;
    case CHARACTER_OVERDRIVE:
    case CHARACTER_SKILL:
        return isRarity && isClass;
    case SURPRISE_FIGHT:
        return isRarity && eCharName == moment.character;
    case LEVEL_UP:
        return m_LevelUpNo == moment.level;
    case FTUE_END:
        return moment.onlyProduct.empty() ? !OssineStarterOffers::IsOssineOnlySku(ProductId())
                                          : ProductId() == moment.onlyProduct;
    default:
        return true;
    }
}

// --- Players

static bool FitsInstallDays(const IngameOfferItem& offer, int days)
{
    switch (offer.m_InstalledDays_Type) {
    case eInstallDays::GREATER:
        return days >= offer.m_InstalledDays_Range1;
    case eInstallDays::LESS:
        return days <= offer.m_InstalledDays_Range1;
    case eInstallDays::EQUALS:
        return days == offer.m_InstalledDays_Range1;
    case eInstallDays::RANGE:
        return offer.m_InstalledDays_Range1 <= days && days <= offer.m_InstalledDays_Range2;
    }
    return false;
}

static bool FitsSpending(const IngameOfferItem& offer, double spent)
{
    if (offer.m_playerType == ePlayerSpendingType::PU) return offer.fromAmt <= spent && spent <= offer.toAmt;
    return offer.m_playerType != ePlayerSpendingType::NPU || spent <= 0.0;
}

/// Returns how many days ago the game was started before this start: 1 if that was yesterday.
static int DaysAway(const GameManager& game)
{
    std::optional<double> before = Text::ToDouble(game.m_prevLaunchDate);
    DateTime today = GameManager::DateTimeNow().Date();
    return before ? static_cast<int>((today - DateTime::FromUnixSeconds(*before).Date()).TotalDays()) : 0;
}

bool IngameOfferItem::IsForPlayer() const
{
    const GameManager* game = GameManager::m_instance;
    if (!game) return false;
    int64_t now = GameManager::TimeInSeconds();
    int level = PlayerData::Level();
    bool isLevel = level >= m_minLevel && (m_maxLevel < 1 || level <= m_maxLevel);
    bool isTime = now >= m_fromEpoch && (m_toEpoch < 1 || now <= m_toEpoch);
    bool isGroup = m_VUD_AB_Group < 1 || m_VUD_AB_Group == GameVariables::Instance().m_VUD_Variable.VudABgroup;
    eTierOfCountry country = PriceTables::Current().GetContryTier(game->m_countryCode);
    return isLevel && isTime && isGroup && (m_TierList.empty() || std::ranges::count(m_TierList, country) > 0) &&
           FitsInstallDays(*this, GameManager::GetInstallDays()) &&
           (m_InactiveDays < 1 || DaysAway(*game) >= m_InactiveDays) &&
           FitsSpending(*this, PlayerData::Current().m_totalAmountSpent);
}
