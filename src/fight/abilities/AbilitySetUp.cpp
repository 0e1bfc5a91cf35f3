// How an ability is made for a character: how the character's record, rank, stars and training change its values.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/kinds/eMyButton.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/SharedAbility.h"
#include "roster/abilities/SignatureMoveAbility.h"
#include "roster/stats/Enhancing.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;
using Trigger = eAbilityTriggerType;
using Variables = ABILITY_VARIABLES;

// Probabilities are in percent here, not parts of 1.
constexpr float always = 100.0f;
// the largest part of a hit that an ability can take away with the help of synergies
constexpr float mostReduction = 0.95f;

const Variables& Balance() { return GameVariables::Instance().AbilityVariables; }

/// Whether the ability has its effect bit by bit while it lasts, so that a longer duration must also raise the total.
bool WorksOverTime(Category category)
{
    return IsOneOf(category, {Category::ENERGY_GAIN, Category::ENERGY_BLEED, Category::ENERGY_STEAL,
                              Category::HEALTH_BLEED, Category::HEALTH_REGEN, Category::HEALTH_STEAL,
                              Category::ENERGY_GAIN_OPPTAUNT, Category::HEALTH_REGEN_CRIT_DMG_UP_CRIT_RATE_DOWN,
                              Category::HEALTH_BLEED_ON_CRIT, Category::HEALTH_REGEN_ON_CRIT});
}

// These gain strength along with their duration as well: through synergies in every case, through
// enhancements only if Enhancing::CountsAll() holds.
bool IsSickness(Category category)
{
    return IsOneOf(category, {Category::POISON, Category::INFECTION, Category::ATROPHY});
}

bool IsForEnergy(Category category)
{
    return IsOneOf(category, {Category::ENERGY_GAIN, Category::ENERGY_BLEED, Category::ENERGY_STEAL,
                              Category::ENERGY_GAIN_OPPTAUNT});
}

// Holds which balancing variables to read, not their values. The table is built only once, but the
// values are read anew at each use.
struct RarityFactors
{
    float Variables::* duration;
    float Variables::* param;
};

/// Returns the factors for a rarity; null if the rarity has none of its own.
const RarityFactors* FactorsOf(eRarity rarity)
{
    using V = Variables;
    static const std::map<eRarity, RarityFactors> factors{
        {eRarity::STAR_1, {&V::ABILITY_STAR1_DURATION, &V::ABILITY_STAR1_PARAM}},
        {eRarity::STAR_2, {&V::ABILITY_STAR2_DURATION, &V::ABILITY_STAR2_PARAM}},
        {eRarity::STAR_3, {&V::ABILITY_STAR3_DURATION, &V::ABILITY_STAR3_PARAM}},
        {eRarity::STAR_4, {&V::ABILITY_STAR4_DURATION, &V::ABILITY_STAR4_PARAM}},
        {eRarity::HERO, {&V::ABILITY_HERO_DURATION, &V::ABILITY_HERO_PARAM}},
        {eRarity::STAR_5, {&V::ABILITY_STAR5_DURATION, &V::ABILITY_STAR5_PARAM}},
        {eRarity::STAR_6, {&V::ABILITY_STAR6_DURATION, &V::ABILITY_STAR6_PARAM}},
        {eRarity::STAR_7, {&V::ABILITY_STAR7_DURATION, &V::ABILITY_STAR7_PARAM}}};
    const auto found = factors.find(rarity);
    return found == factors.end() ? nullptr : &found->second;
}

float ProbabilityFactorOf(eRarity rarity)
{
    switch (rarity) {
    case eRarity::STAR_1:
        return Balance().ABILITY_STAR1_PROB;
    case eRarity::STAR_2:
        return Balance().ABILITY_STAR2_PROB;
    case eRarity::STAR_3:
    case eRarity::RISING_STAR:
        return Balance().ABILITY_STAR3_PROB;
    case eRarity::STAR_4:
    case eRarity::STAR_5:
    case eRarity::STAR_6:
        return Balance().ABILITY_STAR4_PROB;
    case eRarity::HERO:
        return Balance().ABILITY_HERO_PROB;
    case eRarity::STAR_7:
        return Balance().ABILITY_STAR7_PROB;
    default:
        return 1.0f;
    }
}

// Depends on the order of the enumeration, as do the ranges in VariableOf: a trigger inserted
// between these two counts as one of the fight's start.
bool IsAtFightStart(Trigger trigger) { return trigger >= Trigger::START_1STAR && trigger <= Trigger::START_SHOWMAN; }

/// Returns the name of the balancing variable for a trigger: the trigger's own name, except for a few that share a
/// variable.
std::string VariableOf(Trigger trigger)
{
    // For example, START_1STAR with the ending "_ProbMax" leads to the variable
    // START_CHAR_RARITY_ProbMax.
    if (trigger >= Trigger::START_1STAR && trigger <= Trigger::START_PLOVAN) return "START_CHAR_RARITY";
    if (trigger >= Trigger::START_TORVEL && trigger <= Trigger::START_ICONS) return "START_CHAR_SHOW";
    if (trigger >= Trigger::START_BRAWLER && trigger <= Trigger::START_SHOWMAN) return "START_CHAR_CLASS";
    if (trigger == Trigger::INIT_SUPER) return "INIT_SIGNATURE";
    if (trigger == Trigger::COMBO_NUMBER_FIVE) return "COMBO_NUMBER";
    return EnumText(trigger);
}

/// Returns how likely abilities with this trigger are to begin, in percent. The balancing has a variable for this,
/// whose name consists of the trigger's and `end`, such as "_Prob". Returns 100 if there is none.
float ProbabilityOf(Trigger trigger, const char* end)
{
    const Field* field = FieldsOf<Variables>().Find(VariableOf(trigger) + end);
    // The field is read as a float without a check, so each variable found by such a name must be
    // one. As names link the two, renaming a trigger without its variable silently gives 100
    // percent.
    return field ? *static_cast<const float*>(field->In(static_cast<const void*>(&Balance()))) : always;
}

// A probability of 0 or less becomes 1 percent, not 0; 130 becomes 100, and 0.5 stays.
float AlwaysIfUnset(float probability) { return probability <= 0.0f ? 1.0f : std::min(probability, always); }

/// Keeps a factor from raising a probability above 100 percent. If `factor` would do so, returns the factor that raises
/// it to exactly 100 percent. If not, returns `otherwise`.
float FactorUpToAlways(float probability, float factor, float otherwise)
{
    // 80 percent with a factor of 1.5 would be 120, so the result is 100 / 80 = 1.25. At 40
    // percent, `otherwise` is returned. A probability of 0 never gets to the division.
    return probability * factor > always ? always / probability : otherwise;
}

}

// --- For its character

void AbilityBase::Init(CharacterDetails& character)
{
    // Keeps a pointer, not a copy, so the character must live as long as the ability uses it.
    a_charRef = &character;
    isRemoved = false;
    StopAbility(false);
}

// Works out the strength and duration that hold for the character's rank, stats and rarity. The
// normal case starts from the unchanged base values each time, so repeated calls don't add the
// bonuses again. Does nothing until the ability has a character.
void AbilityBase::ModifyAbilityParams()
{
    if (!a_charRef) return;
    isCharTypeTrigger |= IsAtFightStart(m_eTriggerType);

    float seconds = 0.0f, param = 0.0f;
    // A negative duration has no end, so there is nothing to lengthen.
    if (m_duration >= 0.0f && !Contains(Balance().IGNORE_CHARSTAT_DURATION, m_eAbility)) {
        // Maps the stat from 0..1 to -1..1, so that 0.5 changes nothing and less shortens the
        // ability. A stat of 0.75 gives 0.5; with a duration of 10 and a variable of 0.2, that is
        // 1 second more, or 1 less for an energy ability.
        const float skill = 2.0f * std::clamp(a_charRef->m_AbilityDuration, 0.0f, 1.0f) - 1.0f;
        seconds = m_duration * Balance().ABILITY_CHARSTAT_DURATION * skill;
        if (IsForEnergy(m_eAbilityType)) seconds = -seconds; // energy abilities give the same energy in less time
    }
    // Unlike the duration, the stat isn't centred: 0 adds nothing. A strength of 0.4 with a
    // variable of 0.5 and a stat of 0.5 adds 0.1.
    if (!Contains(Balance().IGNORE_CHARSTAT_PARAM, m_eAbility))
        param = m_AbilityParam1 * Balance().ABILITY_CHARSTAT_PARAM * std::clamp(a_charRef->m_AbilityParam, 0.0f, 1.0f);

    const RarityFactors* factors = FactorsOf(a_charRef->m_characterRarity);
    const bool hasDuration = factors && !Contains(Balance().IGNORE_RARITY_DURATION, m_eAbility);
    const bool hasParam = factors && !Contains(Balance().IGNORE_RARITY_PARAM, m_eAbility);
    const float longer = hasDuration ? Balance().*factors->duration : 1.0f;
    const float stronger = hasParam ? Balance().*factors->param : 1.0f;

    // Tested first, because a power ability may be passive too. It takes the values from
    // SetVariablesPowerAbility as they are, without bonuses for stats or rarity.
    if (isPowerAbility) {
        m_AbilityParam1Lerped = powerParam;
        m_durationLerped = powerDuration;
        if (isPassive) isPersistent = m_AbilityPassivePersistent;
    } else if (isPassive || isCharTypeTrigger) {
        // Passive abilities have one strength for all ranks. The duration is touched only if the
        // ability lasts for the whole fight; -1 marks it as endless, which the methods for
        // enhancements and synergies check.
        m_AbilityParam1Lerped = m_AbilityParamPassive;
        isPersistent = m_AbilityPassivePersistent;
        if (isPersistent) m_durationLerped = -1.0f;
    } else {
        // The stat's bonus comes from the lowest rank's value, is added after the interpolation
        // and is then multiplied too. From 4 to 8 seconds at a rank part of 0.5, with 1 second
        // more and a factor of 1.1, the result is (6 + 1) * 1.1 = 7.7.
        m_durationLerped = (std::lerp(m_duration, m_durationMax, RankPart()) + seconds) * longer;
        m_AbilityParam1Lerped = (std::lerp(m_AbilityParam1, m_AbilityParam1Max, RankPart()) + param) * stronger;
    }
}

void AbilityBase::SetProbabilities(eRarity rarity)
{
    // Replaces the ability's previous probabilities with those that the balancing has for the
    // trigger, so the trigger must be set before.
    m_probability = ProbabilityOf(m_eTriggerType, "_Prob");
    m_probabilityMax = ProbabilityOf(m_eTriggerType, "_ProbMax");

    float more = 0.0f, factor = 1.0f;
    if (!m_bIsAdvanceAbility && a_charRef && !Contains(Balance().IGNORE_CHARSTAT_PROB, m_eTriggerType)) {
        const float skill = 2.0f * std::clamp(a_charRef->m_AbilityProb, 0.0f, 1.0f) - 1.0f;
        // The same bonus is added to both ends of the range. With 40 to 60 percent, a variable of
        // 0.2 and a full stat, it is 8, which gives 48 to 68 before the factors.
        more = m_probability * Balance().ABILITY_CHARSTAT_PROB * skill;
    }
    if (!m_bIsAdvanceAbility && !Contains(Balance().IGNORE_RARITY_PROB, m_eTriggerType))
        factor *= ProbabilityFactorOf(rarity);
    if (m_triggerOnOppSuccess && !Contains(Balance().IGNORE_OPP_PROB, m_eTriggerType))
        factor *= Balance().ABILITY_OPP_PROB;
    m_probabilityCalc = AlwaysIfUnset((m_probability + more) * factor);
    m_probabilityMaxCalc = AlwaysIfUnset((m_probabilityMax + more) * factor);
    if (m_eAbility == eCharacterAbility::HEALTH_REGEN_SIGNATURE) m_probability = m_probabilityMax = always;

    // A signature move's own range goes before everything else, but only if both ends are set.
    // Without a character there is no rank, and unless the ability is passive or a power ability,
    // the former value stays.
    if (m_IsSigMoveAbility && m_SigProbability != 0.0f && m_SigProbabilityMax != 0.0f && a_charRef)
        m_probabilityLerped = std::lerp(m_SigProbability, m_SigProbabilityMax, RankPart());
    else if (isPassive || isPowerAbility)
        m_probabilityLerped = always;
    else if (a_charRef)
        m_probabilityLerped = std::lerp(m_probabilityCalc, m_probabilityMaxCalc, RankPart());
}

// Returns the strength to the value of the rank alone; the bonuses that ModifyAbilityParams adds
// for stat and rarity aren't part of it.
void AbilityBase::resetModifierparam()
{
    m_AbilityParam1Lerped = std::lerp(m_AbilityParam1, m_AbilityParam1Max, RankPart());
}

// --- Enhancements of the fight, and bonuses by the team

void AbilityBase::SetEnhanceDuration(float factor)
{
    // An endless ability can't last longer, so its strength isn't raised in exchange either.
    if (m_durationLerped < 0.0f) {
        enhance.duration = 1.0f;
        return;
    }
    Enhancing::Combine(enhance.duration, factor);
    const bool isStored = IsOneOf(
        m_eAbilityType, {Category::HEALTH_BASED_DAMAGE, Category::ENERGY_BLOCK, Category::REDUCE_DEFENCE_ENERGY});
    if (WorksOverTime(m_eAbilityType) || isStored || (IsSickness(m_eAbilityType) && Enhancing::CountsAll()))
        Enhancing::Combine(enhance.param, factor);
}

void AbilityBase::SetEnhanceProbability(float factor)
{
    // Either all factors are multiplied, or the newest replaces the one before and is limited to
    // 100 percent. With 40 percent, 1.2 and then 1.1 give 1.32 in the first case and 1.1 in the
    // second.
    if (Enhancing::CountsAll())
        enhance.probability *= factor;
    else
        enhance.probability = FactorUpToAlways(m_probabilityLerped, factor, factor);
}

void AbilityBase::SetEnhanceParam(float factor) { Enhancing::Combine(enhance.param, factor); }

void AbilityBase::AdjustSynergyDuration(float factor)
{
    if (m_durationLerped < 0.0f) {
        synergy.duration = 1.0f;
        return;
    }
    synergy.duration *= factor;
    if (WorksOverTime(m_eAbilityType) || IsSickness(m_eAbilityType)) synergy.param *= factor;
}

void AbilityBase::AdjustSynergyProbability(float factor)
{
    // If this factor alone would exceed 100 percent, the limited one replaces the product so far.
    // Needs m_probabilityLerped, so the probabilities must be set before the synergies.
    synergy.probability = FactorUpToAlways(m_probabilityLerped, factor, synergy.probability * factor);
}

void AbilityBase::AdjustSynergyParam(float factor)
{
    synergy.param *= factor;
    const bool isReduction =
        IsOneOf(m_eAbilityType, {Category::REDUCE_DAMAGE, Category::REDUCE_BLOCK_LIGHT, Category::REDUCE_BLOCK_HEAVY,
                                 Category::REDUCE_DAMAGE_CHARGE, Category::REDUCE_DAMAGE_SPECIAL,
                                 Category::REDUCE_DAMAGE_SIGNATURE, Category::REDUCE_DAMAGE_SUPER});
    // Strength is a part of the hit here. A strength of 0.5 with a synergy of 2 would take away
    // all of it, so the synergy becomes 0.95 / 0.5 = 1.9. The strength must have been worked out
    // before this call.
    if (isReduction && synergy.param * m_AbilityParam1Lerped >= mostReduction)
        synergy.param = mostReduction / m_AbilityParam1Lerped;
}

// --- From the places of the character's record

void AbilityBase::SetVariables(const SharedAbility& place)
{
    // Takes over the trigger from the record. The passive and endless flags below are only ever
    // set, so another trigger on a later call doesn't clear them.
    m_eTriggerType = place.abilityTrigger;
    m_triggerOnOppSuccess = place.onOppSuccess;
    // a passive ability has no end, since no event would begin it again
    if (m_eTriggerType == Trigger::PASSIVE) isPassive = m_isEndlessAbility = true;
    m_StackType = place.m_StackType;
    m_StackCount = place.m_StackCount;
    m_ConsumeStacks = place.m_ConsumeStacks;
    m_TriggerAbilityCount = place.m_TriggerAbilCount;
}

void AbilityBase::SetVariablesPowerAbility(const SharedAbility& place, float param, float duration, int countMax)
{
    SetVariables(place);
    m_eAbilityPowerTriggerType = place.abilityPowerTrigger;
    m_eAbilityPowerSpecificTriggerType = place.abilityPowerSpecificTrigger;
    // Kept apart from the normal values until ModifyAbilityParams copies them, so that has to run
    // after this.
    powerParam = param;
    powerDuration = duration;
    powerCountMax = countMax;
    isPowerAbility = true;
}

// Doesn't make the ability endless, unlike SetVariables with a passive trigger; the caller decides
// about that.
void AbilityBase::SetVariablesPassiveAbility()
{
    m_eTriggerType = Trigger::PASSIVE;
    isPassive = true;
}

void AbilityBase::SetVariablesPassiveAbility_Revamp(bool isDefaultPassive)
{
    SetVariablesPassiveAbility();
    m_IsDefaultPassiveAbility |= isDefaultPassive;
    // Reads the current duration, so that must be set before. A flag that is already set stays,
    // even with a duration above 0.
    m_isEndlessAbility |= Duration() <= 0.0f;
}

void AbilityBase::SetVariablesSigMove(const SignatureMoveAbility& place)
{
    m_eTriggerType = Trigger::SPECIFIC_MOVE;
    // Makes SetProbabilities prefer the move's own probabilities, which SetSignatureMoveParam
    // stores.
    m_IsSigMoveAbility = true;
    m_SigMoveAbilityBtn = place.abilityMove;
    m_TriggerSigMoveStart = place.triggerAtStart;
}

void AbilityBase::SetSignatureMoveParam(const SignatureMoveAbility& place)
{
    // Takes a range over only as a whole: if either end is 0, the ability keeps its own values. A
    // range from 10 to 30 gives 20 at a rank part of 0.5; without a character, only the two ends
    // are set.
    const auto take = [&](float& from, float& to, float& now, float min, float max) {
        if (min == 0.0f || max == 0.0f) return false;
        from = min;
        to = max;
        if (a_charRef) now = std::lerp(min, max, RankPart());
        return true;
    };
    take(m_AbilityParam1, m_AbilityParam1Max, m_AbilityParam1Lerped, place.m_SigAbilityParam,
         place.m_SigAbilityParamMax);
    if (take(m_probability, m_probabilityMax, m_probabilityLerped, place.m_SigAbilityProbability,
             place.m_SigAbilityProbabilityMax)) {
        // Stored a second time because SetProbabilities overwrites m_probability and
        // m_probabilityMax with the trigger's values.
        m_SigProbability = m_probability;
        m_SigProbabilityMax = m_probabilityMax;
    }
    // A duration needs the record's explicit consent as well as two values that aren't 0.
    if (place.b_overrideDuration)
        take(m_duration, m_durationMax, m_durationLerped, place.m_SigAbilityDuration, place.m_SigAbilityDurationMax);
}

// Sets the final values directly, past rank, stats and rarity. ModifyAbilityParams or
// SetProbabilities can replace them if called afterwards.
void AbilityBase::SetManagerAbilityValues(float duration, float param, float probability)
{
    m_durationLerped = duration;
    m_AbilityParam1Lerped = param;
    m_probabilityLerped = probability;
}
