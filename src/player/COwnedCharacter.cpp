#include "player/COwnedCharacter.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/LocalPushNotificationManager.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/CharMasterCollection.h"
#include "roster/stats/MaterialUse.h"
#include "services/analytics/Reports.h"

#include <cmath>

std::shared_ptr<COwnedCharacter> COwnedCharacter::Make(eCharacterNames name, eRarity rarity)
{
    std::shared_ptr<CharacterDetails> character =
        Warehouse::Current().m_CharMasterCollection.MakeCharacter(name, rarity);
    if (!character || !character->HasRanksAndLevels()) return nullptr;
    character->InitCharacterDetailsForRankAndLevel(0, 0);
    return std::make_shared<COwnedCharacter>(name, rarity, std::move(character));
}

COwnedCharacter::COwnedCharacter(eCharacterNames name, eRarity rarity, std::shared_ptr<CharacterDetails> character)
    : OwnedItem(eItemCategory::CHARACTERS), m_character(std::move(character)), m_CharacterName(name),
      m_RarityType(rarity)
{}

void COwnedCharacter::ClearItem()
{
    OwnedItem::ClearItem();
    m_character = nullptr;
    ResetPVPCoolDownTimer();
}

eCharacterNames COwnedCharacter::ActualName() const
{
    return m_character ? m_character->m_IsActualChar : eCharacterNames::None;
}
int COwnedCharacter::CharacterRating() const
{
    return m_character ? static_cast<int>(std::floor(m_character->m_CharRating)) : 0;
}

// --- Rest after a fight

/// Returns what it costs to end the rest of a character with these stars. The configuration has a record for each
/// number of stars.
template <class Config> static const CoolDownCost& CostOf(eRarity rarity, const Config& config,
                                                          const std::array<CoolDownCost Config::*, 9>& costs)
{
    auto index = static_cast<size_t>(rarity);
    return config.*costs[index < costs.size() ? index : 0];
}

const CoolDownCost& COwnedCharacter::PvPCost() const
{
    using Config = PVP_CONFIG;
    return CostOf<Config>(m_RarityType, GameVariables::Instance().m_PvPConfig,
                          {&Config::coolDownCost1Star, &Config::coolDownCost2Star, &Config::coolDownCost3Star,
                           &Config::coolDownCost4Star, &Config::coolDownCostHero, &Config::coolDownCost5Star,
                           &Config::coolDownCost6Star, &Config::coolDownCost7Star, &Config::coolDownCostRisingStar});
}

const CoolDownCost& COwnedCharacter::AllianceCost() const
{
    using Config = ALLIANCE_COOLDOWN_CONFIG;
    return CostOf<Config>(m_RarityType, GameVariables::Instance().m_AllianceCoolDownConfig,
                          {&Config::allianceCoolDownCost1Star, &Config::allianceCoolDownCost2Star,
                           &Config::allianceCoolDownCost3Star, &Config::allianceCoolDownCost4Star,
                           &Config::allianceCoolDownCostHero, &Config::allianceCoolDownCost5Star,
                           &Config::allianceCoolDownCost6Star, &Config::allianceCoolDownCost7Star,
                           &Config::allianceCoolDownCostRisingStar});
}

/// Returns how long a character rests after a versus fight, in seconds; a season pass shortens it.
static int WithPass(int seconds)
{
    float factor = PlayerData::HasSeasonPass() ? GameVariables::Instance().m_PvPConfig.SeasonPassCoolDownFactor : 1.0f;
    return static_cast<int>(static_cast<float>(seconds) * factor);
}

/// Returns how long a character rests, in seconds: longer at higher levels of the player. Absent if the configuration
/// doesn't depend on levels.
template <class Config> static std::optional<int> SecondsByLevel(const Config& config, int level)
{
    if (!config.useCoolDownScaling) return std::nullopt;
    float range = config.CoolDownXPMax - config.CoolDownXPMin;
    float part = range == 0.0f ? 0.0f : (static_cast<float>(level) - config.CoolDownXPMin) / range;
    return static_cast<int>(config.CoolDownTimeMin +
                            std::clamp(part, 0.0f, 1.0f) * (config.CoolDownTimeMax - config.CoolDownTimeMin));
}

static int64_t Later(int64_t start, int seconds, float multiplier)
{
    return start + static_cast<int64_t>(static_cast<float>(seconds) * multiplier);
}

void COwnedCharacter::SetPVPCoolDownTimer(int xpLevel, int64_t startTime, float multiplier)
{
    int seconds = SecondsByLevel(GameVariables::Instance().m_PvPConfig, xpLevel).value_or(PvPCost().CooldownTime);
    m_PVPCoolDownTimer.m_TimeInSeconds = Later(startTime, WithPass(seconds), multiplier);
    LocalPushNotificationManager::Schedule(LP_TYPE::PVP_STARS_READY,
                                           m_PVPCoolDownTimer.m_TimeInSeconds - GameManager::TimeInSeconds(),
                                           "k_LOCAL_PUSH_PVP_COOLDOWN");
}

void COwnedCharacter::SetAllianceCoolDownTimer(int xpLevel, int64_t startTime, float multiplier)
{
    int seconds = SecondsByLevel(GameVariables::Instance().m_AllianceCoolDownConfig, xpLevel)
                      .value_or(AllianceCost().CooldownTime);
    m_AllianceCoolDownTimer.m_TimeInSeconds = Later(startTime, seconds, multiplier);
}

static constexpr int64_t longestRest = 86'400; // longest time that a character may rest, in seconds

bool COwnedCharacter::IsRestingFor(eGameMode mode)
{
    using enum eGameMode;
    const bool isVersus = mode == PVP_DEFENSE || mode == PVP_EVENT || mode == PVP_RIVAL;
    if (!isVersus && mode != ALLIANCE_EVENT) return false;
    isVersus ? UpdateCoolDownTimer() : UpdateAllianceCoolDownTimer();
    const QVAsyncTimer& timer = isVersus ? m_PVPCoolDownTimer : m_AllianceCoolDownTimer;
    return timer.m_TimeInSeconds != -1 && timer.m_TimeLeftInSeconds > 0;
}

void COwnedCharacter::UpdateCoolDownTimer()
{
    m_PVPCoolDownTimer.CorrectExpiry(longestRest);
    if (m_PVPCoolDownTimer.UpdateTime() <= 0) ResetPVPCoolDownTimer();
}

void COwnedCharacter::UpdateAllianceCoolDownTimer()
{
    m_AllianceCoolDownTimer.CorrectExpiry(longestRest);
    bool isOver = m_AllianceCoolDownTimer.UpdateTime() <= 0;
    if (isOver || RemoteSwitches::Get().DisableAllianceCoolDown) ResetAllianceCoolDownTimer();
}

/// Returns the price for ending a character's rest at once. `isFull`: the whole rest must be paid, not only the time
/// that is left. Fractions are rounded up; a whole price is raised by one if it is odd, since nearbyint rounds halves
/// to even numbers.
static int PriceOf(const QVAsyncTimer& timer, int fullSeconds, bool isFull, float costPerMinute)
{
    if (timer.m_TimeInSeconds == -1 || timer.m_TimeLeftInSeconds <= 0) return 0;
    auto seconds = static_cast<float>(isFull ? fullSeconds : timer.m_TimeLeftInSeconds);
    return static_cast<int>(std::nearbyint(static_cast<double>(seconds / (60.0f / costPerMinute) + 0.5f)));
}

int COwnedCharacter::CalculateCoolDownCost() const
{
    const CoolDownCost& cost = PvPCost();
    return PriceOf(m_PVPCoolDownTimer, WithPass(cost.CooldownTime), RemoteSwitches::Get().PvPExhaustDisabled,
                   cost.CooldownCostAmountPerMinute);
}
int COwnedCharacter::CalculateAllianceCoolDownCost() const
{
    const CoolDownCost& cost = AllianceCost();
    return PriceOf(m_AllianceCoolDownTimer, cost.CooldownTime, RemoteSwitches::Get().AllianceExhaustDisabled,
                   cost.CooldownCostAmountPerMinute);
}
eCurrency COwnedCharacter::GetCooldownCurrency() const { return static_cast<eCurrency>(PvPCost().CooldownCostType); }
eCurrency COwnedCharacter::GetAllianceCooldownCurrency() const
{
    return static_cast<eCurrency>(AllianceCost().CooldownCostType);
}

void COwnedCharacter::ChangeExistingPvPCoolDownValues(float factor)
{
    int64_t now = GameManager::TimeInSeconds(), end = m_PVPCoolDownTimer.m_TimeInSeconds;
    if (end > now) m_PVPCoolDownTimer.m_TimeInSeconds = Later(now, static_cast<int>(end - now), factor);
}

// --- Materials

bool COwnedCharacter::ApplyOverDriveMat(eRarity rarity, eCharacterColors color)
{
    CharacterDetails& character = *m_character;
    bool fitsAll = color == eCharacterColors::TRANSPERENT;
    if (m_RarityType <= eRarity::STAR_1 || rarity != m_RarityType ||
        MaterialUse::Of(character, eItemCategory::OVERDRIVE_MATERIAL).UsesLeft() == 0 ||
        (!fitsAll && color != character.m_characterColors))
        return false;
    if (fitsAll) ++character.m_iCountAppliedODMatsTrans;
    if (color == character.m_characterColors) ++character.m_iCountAppliedODMatsMyType;
    character.InitCharacterDetails(true);
    PlayerSaveData::RefreshProfile();
    OnOverdriven(character, 1, true);
    return true;
}

bool COwnedCharacter::ApplySkill(int& count, int most, eRarity rarity, eCharacterColors color)
{
    bool fits = rarity == m_RarityType && color == m_character->m_characterColors;
    if (!fits || count >= most || m_character->m_OverDriveLevel <= 0) return false;
    ++count;
    return true;
}
bool COwnedCharacter::ApplySmashingSkill(eRarity rarity, eCharacterColors color)
{
    return ApplySkill(m_character->m_iCountAppliedSmashSkill,
                      MaterialUse::Of(*m_character, eItemCategory::SKILL_MATERIAL_SMASH).most, rarity, color);
}
bool COwnedCharacter::ApplyStealSkill(eRarity rarity, eCharacterColors color)
{
    return ApplySkill(m_character->m_iCountAppliedStealSkill,
                      MaterialUse::Of(*m_character, eItemCategory::SKILL_MATERIAL_STEAL).most, rarity, color);
}

bool COwnedCharacter::ApplyFreeAgent()
{
    if (MaterialUse::Of(*m_character, eItemCategory::FREE_AGENT).UsesLeft() == 0) return false;
    ++m_character->m_iCountAppliedFreeAgent;
    ActivateFreeAgentMaterial();
    return true;
}

static void ReportUse(const CharacterDetails& who, const ItemInfo& item, bool wasActiveOnce)
{
    const std::string material =
        EnumText(static_cast<eRarity>(item.Subtype1)) + "|" + EnumText(static_cast<eCharacterColors>(item.Subtype2));
    if (item.Item == eItemCategory::OVERDRIVE_MATERIAL)
        Reports::Record("OnCharacter_Overdrive_Item", {{"who", who}, {"material", material}});
    else if (item.Item == eItemCategory::SKILL_MATERIAL_SMASH)
        Reports::Record("OnCharacter_Skill_Item", {{"who", who}, {"material", material}});
    else if (item.Item == eItemCategory::FREE_AGENT && wasActiveOnce)
        Reports::Record("OnFree_Agent_ReActivate", {{"who", who}});
    else if (item.Item == eItemCategory::FREE_AGENT)
        Reports::Record("OnFree_Agent_Apply", {{"who", who}});
}

bool COwnedCharacter::Use(const ItemInfo& item)
{
    const bool wasActiveOnce = m_character->m_iCountAppliedFreeAgent > 0;
    const auto apply = [&] {
        const auto rarity = static_cast<eRarity>(item.Subtype1);
        const auto color = static_cast<eCharacterColors>(item.Subtype2);
        switch (item.Item) {
        case eItemCategory::OVERDRIVE_MATERIAL:
            return ApplyOverDriveMat(rarity, color);
        case eItemCategory::SKILL_MATERIAL_SMASH:
            return ApplySmashingSkill(rarity, color);
        case eItemCategory::SKILL_MATERIAL_STEAL:
            return ApplyStealSkill(rarity, color);
        default:
            return ApplyFreeAgent();
        }
    };
    PlayerData& player = PlayerData::Current();
    ItemInventory& items = player.m_inventory->m_ItemsInventory;
    const ItemId id = item.Id();
    if (item.Item == eItemCategory::FREE_AGENT && m_character->m_iCountAppliedFreeAgent > 0)
        ActivateFreeAgentMaterial();
    else if (items.Count(id) == 0 || !apply() || !items.Consume(id))
        return false;
    player.SetTopCharacter();
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER | eSave::PROGRESSION);
    ReportUse(*m_character, item, wasActiveOnce);
    return true;
}

// --- The free agent

void COwnedCharacter::ActivateFreeAgentMaterial()
{
    CharacterDetails& character = *m_character;
    if (character.m_iCountAppliedFreeAgent < 1) return;
    character.m_FreeAgentActiveTimeStamp = character.m_FreeAgentDeactiveTimeStamp = 0;
    character.m_IsFreeAgentTypeActive = true;
    character.m_FreeAgentActivatedTimeStamp = GameManager::TimeInSeconds();
    UpdateFreeAgentTime();
}

void COwnedCharacter::CalculateAllTimeStamp()
{
    CharacterDetails& character = *m_character;
    if (character.m_iCountAppliedFreeAgent < 1 || character.m_FreeAgentActivatedTimeStamp < 0 ||
        (character.m_FreeAgentActiveTimeStamp > 0 && character.m_FreeAgentDeactiveTimeStamp > 0))
        return;
    const FreeAgentConfigData& config = GameVariables::Instance().m_FreeAgentConfigData;
    int64_t active = config.FreeAgentActiveTimeDurationInSecs, idle = config.FreeAgentInactiveTimeDurationInSecs;
    int64_t now = GameManager::TimeInSeconds(), elapsed = now - character.m_FreeAgentActivatedTimeStamp;
    if (elapsed > active + idle) {
        character.m_FreeAgentActivatedTimeStamp = -1;
        character.m_IsFreeAgentTypeActive = false;
        return;
    }
    character.m_IsFreeAgentTypeActive = elapsed < active;
    if (character.m_IsFreeAgentTypeActive) {
        character.m_FreeAgentActiveTimeStamp = now + active - elapsed;
        character.m_FreeAgentDeactiveTimeStamp = character.m_FreeAgentActiveTimeStamp + idle;
    } else {
        character.m_FreeAgentDeactiveTimeStamp = now + active + idle - elapsed;
        character.m_FreeAgentActiveTimeStamp = character.m_FreeAgentDeactiveTimeStamp + active;
    }
}

void COwnedCharacter::UpdateFreeAgentTime()
{
    CharacterDetails& character = *m_character;
    // if the clock was ahead when the free agent's contract was activated, the contract begins now instead
    if (character.m_FreeAgentActivatedTimeStamp > GameManager::TimeInSeconds()) {
        character.m_FreeAgentActivatedTimeStamp = GameManager::TimeInSeconds();
        character.m_FreeAgentActiveTimeStamp = character.m_FreeAgentDeactiveTimeStamp = 0;
    }
    const bool isUnknown = character.m_FreeAgentActiveTimeStamp == 0 && character.m_FreeAgentDeactiveTimeStamp == 0;
    // calculates when the contract's active time ends, and when the rest after it ends: neither is known if the
    // contract was just activated, or if the game has just started
    if (isUnknown) CalculateAllTimeStamp();
    int64_t& end = character.m_IsFreeAgentTypeActive ? character.m_FreeAgentActiveTimeStamp
                                                     : character.m_FreeAgentDeactiveTimeStamp;
    character.m_FreeAgentTimeRemaining = std::max<int64_t>(end - GameManager::TimeInSeconds(), 0);
    if (character.m_FreeAgentTimeRemaining > 0) return;
    if (!character.m_IsFreeAgentTypeActive) {
        if (character.m_FreeAgentActivatedTimeStamp == -1) return;
        character.m_FreeAgentActivatedTimeStamp = -1;
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    }
    end = 0;
    CalculateAllTimeStamp();
    OnAuthorityCharacterUpdatedEvent(character.m_IsFreeAgentTypeActive, m_CharacterName, m_RarityType);
}

// --- Saves

void COwnedCharacter::Pack(PackedText& f)
{
    CharacterDetails& character = *m_character;
    int quantity = GetQuantity();
    f(quantity);
    if (f.IsReading()) SetQuantity(quantity);
    LadderPlace reached = HighestReached();
    f(reached.rank);
    f(reached.level);
    f(reached.xp);
    if (f.IsReading()) SetRankAndLevel(reached);
    f(character.m_ActiveMode);
    f(m_PVPCoolDownTimer.m_TimeInSeconds);
    f.Part(
        [&] {
            return Text::Format("{0},{1}", character.m_iCountAppliedODMatsMyType, character.m_iCountAppliedODMatsTrans);
        },
        [&](const std::string& counts) {
            PackedText both(counts, ",");
            both(character.m_iCountAppliedODMatsMyType, 0);
            both(character.m_iCountAppliedODMatsTrans, 0);
            return both.IsSound();
        });
    f(character.m_iCountAppliedSmashSkill, 0);
    f(character.m_iCountAppliedStealSkill, 0);
    f(character.m_eAppliedOutFit, eCharOutFitIDs::None);
    f(character.m_iCountAppliedFreeAgent, 0);
    f(character.m_FreeAgentActivatedTimeStamp, -1);
    f(m_AllianceCoolDownTimer.m_TimeInSeconds);
}

std::string COwnedCharacter::Pack() const { return PackedText::Write("|", *this); }

static LadderPlace PlaceOf(const CharacterDetails& character)
{
    return {character.m_currentRank, character.m_currentLevel, character.m_currentXp};
}
LadderPlace COwnedCharacter::HighestReached() const { return std::max(PlaceOf(*m_character), m_earned); }

/// Puts the character at the highest possible rank and level up to `place`, since the current tables may end earlier.
void COwnedCharacter::SetRankAndLevel(const LadderPlace& place)
{
    CharacterDetails& character = *m_character;
    character.m_currentRank = std::clamp(place.rank, 0, std::max(character.MaxRank(), 0));
    const int maxLevel = character.m_characterRankList.empty()
                             ? 0
                             : character.m_characterRankList[static_cast<size_t>(character.m_currentRank)].MaxLevel();
    character.m_currentLevel = place.LevelWithin(character.m_currentRank, maxLevel);
    character.m_currentXp = place.xp;
    m_earned = PlaceOf(character) < place ? place : LadderPlace();
}

bool COwnedCharacter::LoadData(const std::string& data)
{
    bool isSound = data.empty() || PackedText::Read(data, "|", *this);
    if (GetQuantity() < 1) SetQuantity(1); // a saved character has at least one copy
    return isSound;
}
