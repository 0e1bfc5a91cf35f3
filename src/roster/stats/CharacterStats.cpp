// Computes a wrestler's numbers: first from the ranges at the rank and level, then raised by overdrive, and for the
// player's own wrestlers by boosts and talents.
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/base/Missing.h"
#include "roster/stats/ICharacterOwner.h"
#include "roster/stats/StatRow.h"

#include <algorithm>
#include <cmath>

namespace {

float PartOfRange(float value, float min, float max)
{
    // A value of 150 between 100 and 300 gives 0.25. Equal limits would divide by zero.
    return min == max ? 0.0f : std::clamp((value - min) / (max - min), 0.0f, 1.0f);
}

/// Returns where a rank and level lie between the wrestler's lowest values (0) and the highest ones (1).
float LadderFactor(const CharacterDetails& character, int rank, int level)
{
    // Negative numbers become huge as size_t, so the comparisons below catch them as well as
    // numbers that are too large.
    const auto r = static_cast<size_t>(rank), l = static_cast<size_t>(level);
    if (r >= character.m_characterRankList.size() || l >= character.m_characterRankList[r].GetLevelList().size())
        ThrowMissing("rank or level");
    // never below 0, since a wrestler would then have no health
    return std::max(character.m_characterRankList[r].GetLevelList()[l].m_InterpMultiplier, 0.0f);
}

void ReadBaseStats(CharacterDetails& character)
{
    // Overwrites the plain stats, which drops overdrive, boosts and talents from the last
    // calculation. Without this, they would be applied on top of themselves.
    for (const StatRow& stat : Stats::all)
        character.*stat.plain = character.GetUpgraded(stat, character.m_currentRank, character.m_currentLevel);
}

void ApplyOverdriveToStat(CharacterDetails& character)
{
    // Run this just once after ReadBaseStats, since it adds to the plain stats. At 10 percent,
    // 2000 health gets an amount of 200 and becomes 2200. The percentages noted in the boost are
    // what WithOverdrive uses later.
    StatBoost& boost = character.m_MyOverDriveBoost;
    for (const StatRow& stat : Stats::all) {
        boost.*stat.percent = character.m_OverDrivePercent;
        boost.*stat.amount = character.*stat.plain * character.m_OverDrivePercent / 100.0f;
        character.*stat.plain += boost.*stat.amount;
    }
}

}

float CharacterDetails::GetUpgraded(const StatRow& stat, int rank, int level) const
{
    // A range from 1000 to 5000 with a factor of 0.25 gives 2000. A factor above 1 leads beyond
    // the maximum, because LadderFactor only limits it from below.
    return this->*stat.min + (this->*stat.max - this->*stat.min) * LadderFactor(*this, rank, level);
}
float CharacterDetails::WithOverdrive(const StatRow& stat, int rank, int level) const
{
    // Takes the percentage noted by the last calculation, so a new m_OverDrivePercent has no
    // effect here until the stats are recalculated.
    return GetUpgraded(stat, rank, level) * (1.0f + m_MyOverDriveBoost.*stat.percent / 100.0f);
}
float CharacterDetails::GetUpgradedRating(int rank, int level) const { return GetUpgraded(Stats::rating, rank, level); }

// --- What the owner adds

static ICharacterOwner nobody;
// Points to an object from the start, so there is an owner to ask before the game installs its
// own.
ICharacterOwner* ICharacterOwner::installed = &nobody;

void CharacterDetails::SetOverDriveLevel(const COwnedCharacter* otherUserCharacter)
{
    // One-star wrestlers get no overdrive from the owner; their level and percentage stay as they
    // are.
    if (m_characterRarity == eRarity::STAR_1) return;
    m_OverDriveLevel = ICharacterOwner::Current().OverDriveLevelOf(*this, otherUserCharacter);
    m_OverDrivePercent =
        GameVariables::Instance().CharData.OVERDRIVE_LEVEL_PERCENT * static_cast<float>(m_OverDriveLevel);
}

void CharacterDetails::UpdateCurrentAndSlotHealthInRatio(float ratio)
{
    m_CurrentHealthFactor = ratio;
    // Needs the final m_Health: a ratio of 0.5 with 3000 health gives 1500. The slot is updated
    // last, when the wrestler already has the new values.
    m_CurrentHealth = m_Health * ratio;
    ICharacterOwner::Current().UpdateSlotHealthInRatio(*this);
}

// --- All numbers

void CharacterDetails::ApplyOverdrive(bool isOwned, int overdriveLevel, const COwnedCharacter* otherUserCharacter)
{
    // For owned wrestlers the owner decides, and `overdriveLevel` is ignored. For others, 0
    // doesn't remove overdrive but keeps the level and percentage that are already set.
    if (isOwned) {
        SetOverDriveLevel(otherUserCharacter);
    } else if (overdriveLevel > 0) {
        m_OverDriveLevel = overdriveLevel;
        m_OverDrivePercent =
            GameVariables::Instance().CharData.OVERDRIVE_LEVEL_PERCENT * static_cast<float>(overdriveLevel);
    }
}

void CharacterDetails::CalculateCharStatsForCurrentRankLevel(bool isOwned, int overdriveLevel,
                                                             const COwnedCharacter* otherUserCharacter)
{
    // The order matters, as each step works on the result of the one before: the percentage must
    // be known before overdrive is applied, and boosts and talents raise values that already
    // contain overdrive.
    ApplyOverdrive(isOwned, overdriveLevel, otherUserCharacter);
    ReadBaseStats(*this);
    m_StatOverride = eOpponentOverride::NONE;
    ApplyOverdriveToStat(*this);
    // Boosts and talents are the player's own, so another user's wrestler goes without them, and
    // no slot health is touched.
    if (isOwned && !otherUserCharacter) {
        ICharacterOwner::Current().ApplyBoostsOnStat(*this, m_Health, m_Damage);
        ApplyTalents(m_Health, m_Damage, m_CritDamage, m_CritPercent, m_BlockPrevent);
        // m_Health may have changed, so the current health is derived again from the stored share:
        // a wrestler at 40 percent stays at 40 percent.
        UpdateCurrentAndSlotHealthInRatio(m_CurrentHealthFactor);
    }
    // Copies the finished plain stats into the layers; any change to them after this line would be
    // missing there.
    ResetLayers();
    ModifyAbilities();
}

void CharacterDetails::CalculateCharStatsWithForcedHealthAndDamage(float health, float damage,
                                                                   eOpponentOverride overrideType, bool isOwned,
                                                                   int overdriveLevel)
{
    // `health` and `damage` are factors, not amounts. For the rating they are weighted: 2 and 2
    // give 0.6 + 1.0 = 1.6, while 1 and 1 give 0.8, which is raised to 1, so the rating is never
    // lowered.
    constexpr float healthWeight = 0.3f, damageWeight = 0.5f;
    const bool isHealth = overrideType == eOpponentOverride::HEALTH,
               isDamage = overrideType == eOpponentOverride::DAMAGE,
               isBoth = overrideType == eOpponentOverride::HEALTH_DAMAGE;
    ApplyOverdrive(isOwned, overdriveLevel, nullptr);
    ReadBaseStats(*this);
    // A factor that the override type excludes doesn't count: with HEALTH, a damage factor of 3
    // changes nothing here.
    const bool isRaised = (!isDamage && health > 1.0f) || (!isHealth && damage > 1.0f);
    // Notes that the opponent's numbers were changed, but only if the opponent became stronger.
    m_StatOverride = isRaised ? overrideType : eOpponentOverride::NONE;
    ApplyOverdriveToStat(*this);
    // Both factors enter the rating, whatever the override type. With 3 for health and 1 for
    // damage, it is multiplied by 1.4.
    RatingMultiplier = std::max(healthWeight * health + damageWeight * damage, 1.0f);
    m_CharRating *= RatingMultiplier;
    if (isHealth || isBoth) m_Health *= health;
    if (isDamage || isBoth) m_Damage *= damage;
    if (isOwned) {
        // Comes after the factors, so that boosts act on the changed health and damage.
        ICharacterOwner::Current().ApplyBoostsOnStat(*this, m_Health, m_Damage);
        UpdateCurrentAndSlotHealthInRatio(m_CurrentHealthFactor);
    }
    ResetLayers();
}

// --- Preparing a wrestler

void CharacterDetails::InitCharacterDetails(bool isOwned, const COwnedCharacter* otherUserCharacter)
{
    InitItem();
    // The 0 keeps any overdrive that a wrestler who isn't owned already has.
    CalculateCharStatsForCurrentRankLevel(isOwned, 0, otherUserCharacter);
    InitializeCharAbilities_Revamp();
}

void CharacterDetails::ApplyRankAndLevel(int rank, int level)
{
    // Uses the rating from before the move, since this method only sets the place. The callers
    // recalculate the stats afterwards.
    m_statLerpValue = PartOfRange(m_CharRating, m_MinCharRating, m_MaxCharRating);
    m_statMultiplier = 1.0f;
    m_currentRank = rank;
    m_currentLevel = level;
}

void CharacterDetails::InitCharacterDetailsForRankAndLevel(int rank, int level, int overdriveLevel)
{
    ApplyRankAndLevel(rank, level);
    CalculateCharStatsForCurrentRankLevel(false, overdriveLevel);
    InitializeCharAbilities_Revamp();
}

void CharacterDetails::InitCharacterDetailsForRankAndLevel(int rank, int level, float health, float damage,
                                                           eOpponentOverride overrideType, int overdriveLevel)
{
    // 0 keeps the level set earlier, for example by CalculateStatMultipliedRankAndLevel. Passing
    // the member on below lets ApplyOverdrive derive the percentage from it.
    if (overdriveLevel != 0) m_OverDriveLevel = overdriveLevel;
    ApplyRankAndLevel(rank, level);
    CalculateCharStatsWithForcedHealthAndDamage(health, damage, overrideType, false, m_OverDriveLevel);
    InitializeCharAbilities_Revamp();
}

void CharacterDetails::ApplyStatMultiplier(float multiplier)
{
    // Call this after the stats are calculated, since a recalculation drops the multiplied values.
    // It multiplies what is there: 1.5 applied twice gives 2.25 times the health.
    m_statMultiplier = multiplier;
    for (float* stat : {&m_Health, &m_Damage, &m_CharRating}) *stat *= multiplier;
    ResetLayers();
}

void CharacterDetails::InitCharacterDetailsForMaxRankAndLevel()
{
    // back() on an empty list would be undefined behavior.
    if (m_characterRankList.empty()) ThrowMissing("ranks");
    InitCharacterDetailsForRankAndLevel(MaxRank(), m_characterRankList.back().MaxLevel());
}

/// At rest: opponents whose strength shows in their rank and level. The game makes opponents stronger by
/// ApplyStatMultiplier() instead.
void CharacterDetails::CalculateStatMultipliedRankAndLevel(float multiplier)
{
    // The multiplier refers to the lowest place on the ladder: a rating of 100 there and a
    // multiplier of 3 give a target of 300.
    const float target = GetUpgradedRating(0, 0) * multiplier;
    const CharUpgradeInfo place = GetRankAndLevelClosestToRating(target);
    const float reached = GetUpgradedRating(place.Rank, place.Level);
    m_statMultiplier = 1.0f;
    // Only the place is set. The stats still belong to the old one until an Init method
    // recalculates them.
    m_currentRank = place.Rank;
    m_currentLevel = place.Level;
    // Overdrive fills the gap only if the top of the ladder isn't enough. IsMaxedOut reads the
    // current rank and level, so these must be set first.
    const bool isAtTop = IsMaxedOut() && m_characterRarity >= eRarity::STAR_2;
    m_OverDriveLevel = isAtTop && target > reached ? GetOverdriveClosestToRating(reached, target) : 0;
}

// --- Health

/// Sets the wrestler's health, but ignores tiny injuries: all screens round the health up, and players shouldn't pay
/// for healing that they can't see.
void CharacterDetails::SetCurrentHealth(float health)
{
    // With 1000 health at most, 999.4 rounds up to 1000 and counts as unhurt, while 998.7 rounds
    // up to 999 and is kept. Values above the maximum are limited to it.
    m_CurrentHealth = std::ceil(health) < std::ceil(m_Health) ? health : m_Health;
    m_CurrentHealthFactor = m_Health > 0.0f ? m_CurrentHealth / m_Health : 1.0f;
}

// --- Layers

void CharacterDetails::ResetLayers()
{
    // The order is fixed: the class bonus layer copies the synergy layer, which copies the plain
    // stats. The other way round, it would take over old synergies.
    ResetSynergizedStats();
    ResetClassBonusStat();
    ResetEnhancedStats();
}

void CharacterStats::ResetSynergizedStats()
{
    for (const StatRow& stat : Stats::all) this->*stat.synergy = this->*stat.plain;
    // Each factor has its own neutral value, so they can't all be set to the same number.
    for (const FactorRow& row : Stats::factors) this->*row.factor = row.neutral;
}

void CharacterStats::ResetClassBonusStat()
{
    // Starts from the synergy layer, so synergies applied before this call are kept.
    for (const StatRow& stat : Stats::all) this->*stat.classBonus = this->*stat.synergy;
    m_ClassBonus = 0;
}

void CharacterStats::ResetEnhancedStats()
{
    // These are factors, so 1 means no change.
    m_enhanceDamageAll = m_enhanceDamageT2T = m_enhanceDamageCharge = m_enhanceDamageSpecial = 1.0f;
    m_enhanceDamageSignature = m_enhanceDamageSuper = m_enhanceDamageSubmission = m_enhanceDamageCharType = 1.0f;
    m_enhanceBlock = m_enhanceEnergy = 1.0f;
    m_enhanceCriticalRate = m_enhanceCriticalDamage = m_enhanceCriticalDamageMiss = 1.0f;
    m_enhanceDamageFocus = m_enhanceCriticalDamageFocus = false;
}

void CharacterStats::Describe(Fields& f)
{
    // Grouped by layer: plain stats, synergies, class bonus, enhancements. A new field must be
    // added to its group, or `f` doesn't receive it.
    MEMBERS(f, m_Health, m_Damage, m_CritPercent, m_CritDamage, m_EnergyGain, m_BlockPrevent, m_HealthRegen,
            m_CharRating);
    MEMBERS(f, m_HealthSynergy, m_DamageSynergy, m_CritPercentSynergy, m_CritDamageSynergy, m_EnergyGainSynergy,
            m_BlockPreventSynergy, m_HealthRegenSynergy, m_CharRatingSynergy, m_AbilityDurationSynergy,
            m_AbilityProbabilitySynergy, m_AbilityPowerSynergy, m_AbilityProficiencySynergy, m_BuffDurationSynergy,
            m_BuffProbabilitySynergy, m_BuffPowerSynergy, m_BuffProficiencySynergy, m_DebuffDurationSynergy,
            m_DebuffProbabilitySynergy, m_DebuffPowerSynergy, m_DebuffProficiencySynergy, m_HealthAbilityBoostSynergy,
            m_EnergyAbilityBoostSynergy, m_CriticalAbilityBoostSynergy, m_DamageAbilityBoostSynergy,
            m_StrikeAbilityBoostSynergy, m_ChargeAbilityBoostSynergy, m_SpecialMoveAbilityBoostSynergy,
            m_SignatureMoveAbilityBoostSynergy, m_BleedAbilityBoostSynergy, m_NoReverseBoostSynergy,
            m_CriticalNextBoostSynergy, m_RandomAbilityBoostSynergy, m_AIBlockReduceSynergy, m_AIParryReduceSynergy,
            m_AIReversalReduceSynergy, m_AIDifficultyReduceSynergy);
    MEMBERS(f, m_ClassBonus, m_HealthClassBonus, m_DamageClassBonus, m_CritPercentClassBonus, m_CritDamageClassBonus,
            m_EnergyGainClassBonus, m_BlockPreventClassBonus, m_HealthRegenClassBonus, m_CharRatingClassBonus);
    MEMBERS(f, m_enhanceDamageAll, m_enhanceDamageT2T, m_enhanceDamageCharge, m_enhanceDamageSpecial,
            m_enhanceDamageSignature, m_enhanceDamageSuper, m_enhanceDamageSubmission, m_enhanceDamageCharType,
            m_enhanceBlock, m_enhanceEnergy, m_enhanceCriticalRate, m_enhanceCriticalDamage,
            m_enhanceCriticalDamageMiss, m_enhanceDamageFocus, m_enhanceCriticalDamageFocus, damageThreshold);
}

void CharacterDetails::ApplyTalentStatModifiers(float critDamage, float critRate, float block)
{
    // The parameters are fractions of the current value: 0.2 turns 100 into 120. A second call
    // would add to the raised value.
    m_CritDamage += m_CritDamage * critDamage;
    m_CritPercent += m_CritPercent * critRate;
    m_BlockPrevent += m_BlockPrevent * block;
    // Carries the new values into the layers, but also discards synergies and class bonuses, so
    // those must be applied afterwards.
    ResetLayers();
}

// --- Further numbers

CharacterBaseStatInfo CharacterDetails::GetBaseStatsBeforeTalentBoosts(int rank, int level) const
{
    // Computes the values for any place without changing the wrestler. Overdrive is included; the
    // owner's boosts are not.
    const auto at = [&](const StatRow& stat) { return WithOverdrive(stat, rank, level); };
    return {.Health = at(Stats::health),
            .Damage = at(Stats::damage),
            .BlockPrevent = at(Stats::blockPrevent),
            .CritRate = at(Stats::critPercent),
            .CritDamage = at(Stats::critDamage)};
}

float CharacterDetails::GetPreferredMoveMultiplier() const
{
    const CARD_DAMAGE_DATA& v = GameVariables::Instance().CardDamageVariables;
    // The share of the ladder climbed by rank alone; levels don't count. Rank 2 of at most 4 gives
    // 0.5, so limits of 1.1 and 1.5 yield 1.3. With a single rank, the division would be by zero,
    // and the maximum counts.
    const float rankPart =
        MaxRank() > 0 ? std::clamp(static_cast<float>(m_currentRank) / static_cast<float>(MaxRank()), 0.0f, 1.0f)
                      : 1.0f;
    const auto atRank = [&](float min, float max) { return min + rankPart * (max - min); };
    switch (m_PreferredMove) {
    case ePreferredMove::ALL:
        return atRank(v.DAMAGE_PREF_ALL_MIN, v.DAMAGE_PREF_ALL_MAX);
    case ePreferredMove::STRIKE:
        return atRank(v.DAMAGE_PREF_STRIKE_MIN, v.DAMAGE_PREF_STRIKE_MAX);
    case ePreferredMove::CHARGE:
        return atRank(v.DAMAGE_PREF_CHARGE_MIN, v.DAMAGE_PREF_CHARGE_MAX);
    case ePreferredMove::SPECIAL:
        return atRank(v.DAMAGE_PREF_SPECIAL_MIN, v.DAMAGE_PREF_SPECIAL_MAX);
    case ePreferredMove::SIGNATURE:
        return atRank(v.DAMAGE_PREF_SIGNATURE_MIN, v.DAMAGE_PREF_SIGNATURE_MAX);
    case ePreferredMove::SUBMISSION:
        return atRank(v.DAMAGE_PREF_SUBMISSION_MIN, v.DAMAGE_PREF_SUBMISSION_MAX);
    case ePreferredMove::NODQ:
        return atRank(v.DAMAGE_PREF_NODQ_MIN, v.DAMAGE_PREF_NODQ_MAX);
    default:
        // Neutral factor for wrestlers without one of these preferences.
        return 1.0f;
    }
}
