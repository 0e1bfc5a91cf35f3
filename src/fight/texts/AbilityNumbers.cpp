#include "fight/texts/AbilityNumbers.h"

#include "core/balancing/GameVariables.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/Enhancing.h"

#include <algorithm>

namespace {

struct Boost
{
    std::string_view name;
    float CharacterDetails::* boost;
};
/// What a team's synergies make of some kinds of abilities.
constexpr Boost boosts[] = {
    {"Damage", &CharacterDetails::m_DamageAbilityBoostSynergy},
    {"Strike", &CharacterDetails::m_StrikeAbilityBoostSynergy},
    {"Charge", &CharacterDetails::m_ChargeAbilityBoostSynergy},
    {"Special", &CharacterDetails::m_SpecialMoveAbilityBoostSynergy},
    {"Signature", &CharacterDetails::m_SignatureMoveAbilityBoostSynergy},
    {"Energy", &CharacterDetails::m_EnergyAbilityBoostSynergy},
    {"Health", &CharacterDetails::m_HealthAbilityBoostSynergy},
    {"Bleed", &CharacterDetails::m_BleedAbilityBoostSynergy},
    {"Critical", &CharacterDetails::m_CriticalAbilityBoostSynergy},
    {"CriticalNext", &CharacterDetails::m_CriticalNextBoostSynergy},
    {"NoReverse", &CharacterDetails::m_NoReverseBoostSynergy},
    {"AllTimes", &CharacterDetails::m_AbilityDurationSynergy},
};

}

AbilityNumbers::AbilityNumbers(const AbilityView& view) : m_view(view) {}

float AbilityNumbers::ForTrigger() const
{
    const CharacterDetails& character = m_view.character;
    switch (m_view.ability.m_eTriggerType) {
    case eAbilityTriggerType::COMBO_NUMBER:
    case eAbilityTriggerType::TAP_SWIPE_SUCCESS:
        return character.m_StrikeAbilityBoostSynergy;
    case eAbilityTriggerType::INIT_CHARGE:
    case eAbilityTriggerType::CHARGE_SUCESS:
        return character.m_ChargeAbilityBoostSynergy;
    case eAbilityTriggerType::INIT_SHARED_SP:
    case eAbilityTriggerType::SHARED_SP_SUCCESS:
        return character.m_SpecialMoveAbilityBoostSynergy;
    case eAbilityTriggerType::INIT_SIGNATURE:
    case eAbilityTriggerType::SIGNATURE_SUCCESS:
        return character.m_SignatureMoveAbilityBoostSynergy;
    default:
        return 1.0f;
    }
}

/// Whether an enhancement of that category reaches the value.
static bool Reaches(eModifyParamType changed, eModifyParamType value)
{
    using enum eModifyParamType;
    switch (changed) {
    case DURATION_PROB:
        return value != PARAM;
    case PARAM_PROB:
        return value != DURATION;
    case DURATION_PARAM:
        return value != PROB;
    case DURATION_PARAM_PROB:
        return true;
    default:
        return changed == value;
    }
}

float AbilityNumbers::Enhanced(Value value) const
{
    constexpr eModifyParamType kinds[] = {eModifyParamType::PARAM, eModifyParamType::DURATION, eModifyParamType::PROB};
    if (!m_view.useSynergy) return 1.0f;
    float factor = 1.0f;
    eEnhancementPlayer side = m_view.isPlayer ? eEnhancementPlayer::PLAYER : eEnhancementPlayer::AI;
    for (const EnhancementData& enhancement : m_view.enhancements) {
        if (!enhancement.IsFor(side)) continue;
        auto reached = AbilityCategoryDetails::Current().GetAbilityParamsFromEnhancement(enhancement.enhancementType);
        bool isReached = std::ranges::any_of(reached, [&](const AbilityCategoryParams* it) {
            return it->eAbilCategoryType == m_view.ability.m_eAbilityType &&
                   Reaches(it->enhancementType, kinds[static_cast<int>(value)]);
        });
        if (isReached) Enhancing::Combine(factor, enhancement.value);
    }
    return factor;
}
float AbilityNumbers::EnhancedChance() const { return Enhanced(Value::CHANCE); }

float AbilityNumbers::OwnParam() const
{
    const AbilityBase& ability = m_view.ability;
    const bool isDone = !m_view.useTalents || ability.isParamModificationTalentActive;
    return isDone ? ability.Param1() : ability.ParamWithTalents(m_view.isPlayer ? 1 : 2, ability.Param1());
}

float AbilityNumbers::OwnTime() const
{
    const AbilityBase& ability = m_view.ability;
    const bool isDone = !m_view.useTalents || ability.isDurationReductionTalentActive;
    return isDone ? ability.Duration() : ability.DurationWithTalents(m_view.isPlayer ? 1 : 2, ability.Duration());
}

float AbilityNumbers::Factor(std::string_view name) const
{
    const CharacterDetails& him = m_view.character;
    if (name == "OwnParam") return OwnParam();
    if (name == "OwnTime") return OwnTime();
    if (name == "PinThreshold") return GameVariables::Instance().AbilityVariables.ABILITY_PIN_EARLY_THRESHOLD;
    if (name == "Rest") return 1.0f - Factor("Param");
    if (!m_view.useSynergy) return name == "Param" ? OwnParam() : name.ends_with("Time") ? OwnTime() : 1.0f;

    bool isBuff = m_view.ability.GetIsBuff();
    float ofTimes =
        him.m_AbilityDurationSynergy * (isBuff ? him.m_BuffDurationSynergy * him.m_BuffProficiencySynergy
                                               : him.m_DebuffDurationSynergy * him.m_DebuffProficiencySynergy);
    if (name == "Param")
        return OwnParam() * ForTrigger() * him.m_AbilityPowerSynergy *
               (isBuff ? him.m_BuffPowerSynergy : him.m_DebuffPowerSynergy) * Enhanced(Value::PARAM);
    if (name == "TimeFactor") return ofTimes * Enhanced(Value::DURATION);
    if (name == "Trigger") return ForTrigger();
    if (name == "Time") return OwnTime() * ForTrigger() * ofTimes * Enhanced(Value::DURATION);
    // Of abilities that last, where also the chance to begin counts.
    if (name == "LongTime") return Factor("Time") * him.m_AbilityProbabilitySynergy * him.m_AbilityProficiencySynergy;
    for (const Boost& it : boosts)
        if (it.name == name) return him.*it.boost;
    return 1.0f;
}

float AbilityNumbers::Product(std::string_view factors) const
{
    float product = 1.0f;
    for (size_t begin = 0, end = 0; end != factors.npos; begin = end + 1) {
        end = factors.find('*', begin);
        product *= Factor(factors.substr(begin, end == factors.npos ? factors.npos : end - begin));
    }
    return product;
}
