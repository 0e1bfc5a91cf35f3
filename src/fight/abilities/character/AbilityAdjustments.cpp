// Changes of a character's abilities and factors by the enhancements of a fight and the synergies of a team.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eSynergyMultiplierType.h"
#include "roster/stats/EnhancementData.h"
#include "roster/stats/Enhancing.h"

namespace {

using Type = eEnhancementType;
using Factor = float CharacterDetails::*;
using Enhancing::Combine;

/// The functions that change an ability's duration, parameter and probability.
struct Changes
{
    void (AbilityBase::*duration)(float);
    void (AbilityBase::*param)(float);
    void (AbilityBase::*probability)(float);
};
constexpr Changes enhancing{&AbilityBase::SetEnhanceDuration, &AbilityBase::SetEnhanceParam,
                            &AbilityBase::SetEnhanceProbability};
constexpr Changes ofSynergy{&AbilityBase::AdjustSynergyDuration, &AbilityBase::AdjustSynergyParam,
                            &AbilityBase::AdjustSynergyProbability};

void Change(AbilityBase& ability, const Changes& how, eModifyParamType values, float factor)
{
    using enum eModifyParamType;
    if (IsOneOf(values, {PARAM, PARAM_PROB, DURATION_PARAM, DURATION_PARAM_PROB})) (ability.*how.param)(factor);
    if (IsOneOf(values, {DURATION, DURATION_PROB, DURATION_PARAM, DURATION_PARAM_PROB}))
        (ability.*how.duration)(factor);
    if (IsOneOf(values, {PROB, DURATION_PROB, PARAM_PROB, DURATION_PARAM_PROB})) (ability.*how.probability)(factor);
}

// --- Enhancements

/// Makes one kind of move hurt more, and all others less.
void FavourMoveKind(CharacterDetails& character, Factor focused, float value)
{
    Combine(character.*focused, value);
    for (Factor other : {&CharacterDetails::m_enhanceDamageT2T, &CharacterDetails::m_enhanceDamageCharge,
                         &CharacterDetails::m_enhanceDamageSpecial, &CharacterDetails::m_enhanceDamageSignature,
                         &CharacterDetails::m_enhanceDamageSuper})
        if (other != focused)
            Combine(character.*other, GameVariables::Instance().AbilityVariables.ABILITY_NON_FOCUS_DAMAGE);
    character.m_enhanceDamageFocus = true;
}

/// Whether an enhancement for certain stars, a show or a class applies to the character.
bool IsMeant(const CharacterDetails& character, Type type)
{
    constexpr eRarity stars[] = {eRarity::STAR_1, eRarity::STAR_2, eRarity::STAR_3,
                                 eRarity::STAR_4, eRarity::STAR_5, eRarity::HERO};
    const auto placeFrom = [&](Type first) { return static_cast<int>(type) - static_cast<int>(first); };
    if (type >= Type::ENHANCE_GAMEPLAY_DAMAGE_BRAWLER)
        return static_cast<int>(character.m_characterColors) == placeFrom(Type::ENHANCE_GAMEPLAY_DAMAGE_BRAWLER) + 1;
    if (type >= Type::ENHANCE_GAMEPLAY_DAMAGE_SHOW_0) {
        const eShowType show = character.m_ShowList.empty() ? eShowType::NONE : character.m_ShowList.front();
        return show == eShowType::FREE_AGENT ||
               static_cast<int>(show) == placeFrom(Type::ENHANCE_GAMEPLAY_DAMAGE_SHOW_0);
    }
    return character.m_characterRarity == stars[placeFrom(Type::ENHANCE_GAMEPLAY_DAMAGE_1STAR)];
}

}

void CharacterAbilities::Enhance(AbilityBase& ability, const EnhancementData& enhancement)
{
    const float value = enhancement.value;
    switch (enhancement.enhancementType) {
    case Type::ENHANCE_ABIL_PARAM:
        return ability.SetEnhanceParam(value);
    case Type::ENHANCE_ABIL_DURATION:
        return ability.SetEnhanceDuration(value);
    case Type::ENHANCE_ABIL_PROB:
        return ability.SetEnhanceProbability(value);
    case Type::ENHANCE_ABIL_BUFF_DURATION:
        if (ability.GetIsBuff()) ability.SetEnhanceDuration(value);
        return;
    case Type::ENHANCE_ABIL_DEBUFF_DURATION:
        if (ability.GetIsDeBuff()) ability.SetEnhanceDuration(value);
        return;
    default:
        break;
    }
    for (const AbilityCategoryParams* category :
         AbilityCategoryDetails::Current().GetAbilityParamsFromEnhancement(enhancement.enhancementType))
        if (ability.m_eAbilityType == category->eAbilCategoryType)
            Change(ability, enhancing, category->enhancementType, value);
}

void CharacterAbilities::EnhanceAbilities_Revamp(CharacterDetails& character, const EnhancementData& enhancement)
{
    for (const Ptr<AbilityBase>& ability : GetAllAbilities(character)) Enhance(*ability, enhancement);
    const float value = enhancement.value;
    switch (enhancement.enhancementType) {
    case Type::NONE:
    case Type::ENHANCE_CLASS_BONUS: // not applied here, but where the classes of two fighters are compared
        return;
    case Type::ENHANCE_GAMEPLAY_DAMAGE:
        return Combine(character.m_enhanceDamageAll, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_T2T:
        return Combine(character.m_enhanceDamageT2T, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_CHARGE:
        return Combine(character.m_enhanceDamageCharge, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_SPECIAL:
        return Combine(character.m_enhanceDamageSpecial, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE:
        return Combine(character.m_enhanceDamageSignature, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_SUBMISSION:
        return Combine(character.m_enhanceDamageSubmission, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_T2T_FOCUS:
        return FavourMoveKind(character, &CharacterDetails::m_enhanceDamageT2T, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_CHARGE_FOCUS:
        return FavourMoveKind(character, &CharacterDetails::m_enhanceDamageCharge, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_SPECIAL_FOCUS:
        return FavourMoveKind(character, &CharacterDetails::m_enhanceDamageSpecial, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE_FOCUS:
        return FavourMoveKind(character, &CharacterDetails::m_enhanceDamageSignature, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_SUBMISSION_FOCUS:
        return FavourMoveKind(character, &CharacterDetails::m_enhanceDamageSubmission, value);
    case Type::ENHANCE_GAMEPLAY_DAMAGE_SUPER_FOCUS:
        return FavourMoveKind(character, &CharacterDetails::m_enhanceDamageSuper, value);
    case Type::ENHANCE_GAMEPLAY_BLOCK:
        return Combine(character.m_enhanceBlock, value);
    case Type::ENHANCE_GAMEPLAY_ENERGY:
        return Combine(character.m_enhanceEnergy, value);
    case Type::ENHANCE_GAMEPLAY_CRITICAL_ALL:
        Combine(character.m_enhanceCriticalRate, value);
        return Combine(character.m_enhanceCriticalDamage, value);
    case Type::ENHANCE_GAMEPLAY_CRITICAL_RATE:
        return Combine(character.m_enhanceCriticalRate, value);
    case Type::ENHANCE_GAMEPLAY_CRITICAL_DAMAGE:
        return Combine(character.m_enhanceCriticalDamage, value);
    case Type::ENHANCE_GAMEPLAY_CRITICAL_DAMAGE_FOCUS:
        Combine(character.m_enhanceCriticalDamage, value);
        Combine(character.m_enhanceCriticalDamageMiss,
                GameVariables::Instance().AbilityVariables.ABILITY_NON_FOCUS_DAMAGE);
        character.m_enhanceDamageFocus = character.m_enhanceCriticalDamageFocus = true;
        return;
    default:
        break;
    }
    const bool isByCharacter = enhancement.enhancementType >= Type::ENHANCE_GAMEPLAY_DAMAGE_1STAR &&
                               enhancement.enhancementType <= Type::ENHANCE_GAMEPLAY_DAMAGE_SHOWMAN;
    if (isByCharacter && IsMeant(character, enhancement.enhancementType))
        Combine(character.m_enhanceDamageCharType, value);
}

// --- Synergies

namespace {

struct SynergyOfCategory
{
    eSynergyMultiplierType type;
    Factor factor;
};

#define OF(name) {eSynergyMultiplierType::name, &CharacterDetails::name}
constexpr SynergyOfCategory synergiesOfCategories[] = {
    OF(m_HealthAbilityBoostSynergy),      OF(m_EnergyAbilityBoostSynergy),        OF(m_CriticalAbilityBoostSynergy),
    OF(m_CriticalNextBoostSynergy),       OF(m_DamageAbilityBoostSynergy),        OF(m_BleedAbilityBoostSynergy),
    OF(m_NoReverseBoostSynergy),          OF(m_StrikeAbilityBoostSynergy),        OF(m_ChargeAbilityBoostSynergy),
    OF(m_SpecialMoveAbilityBoostSynergy), OF(m_SignatureMoveAbilityBoostSynergy), OF(m_RandomAbilityBoostSynergy),
};
#undef OF

/// The factors of a team's synergy for all abilities, or only for those that help or harm.
struct SynergyOfKind
{
    bool (AbilityBase::*isMeant)() const;
    Factor probability, duration, proficiency, power; // proficiency changes both probability and duration
};

#define OF(kind)                                                                                                       \
    &CharacterDetails::m_##kind##ProbabilitySynergy, &CharacterDetails::m_##kind##DurationSynergy,                     \
        &CharacterDetails::m_##kind##ProficiencySynergy, &CharacterDetails::m_##kind##PowerSynergy
constexpr SynergyOfKind synergiesOfKinds[] = {
    {nullptr, OF(Ability)},
    {&AbilityBase::GetIsBuff, OF(Buff)},
    {&AbilityBase::GetIsDeBuff, OF(Debuff)},
};
#undef OF

}

void CharacterAbilities::AdjustForTeam(AbilityBase& ability, const CharacterDetails& character)
{
    if (ability.m_bIsAdvanceAbility) return;
    for (const SynergyOfKind& synergy : synergiesOfKinds) {
        if (synergy.isMeant && !(ability.*synergy.isMeant)()) continue;
        ability.AdjustSynergyProbability(character.*synergy.probability);
        ability.AdjustSynergyProbability(character.*synergy.proficiency);
        ability.AdjustSynergyDuration(character.*synergy.duration);
        ability.AdjustSynergyDuration(character.*synergy.proficiency);
        ability.AdjustSynergyParam(character.*synergy.power);
    }
    for (const SynergyOfCategory& synergy : synergiesOfCategories)
        for (const AbilityCategoryParams* category :
             AbilityCategoryDetails::Current().GetAbilityParamsFromSynergy(synergy.type))
            if (category->eAbilCategoryType == ability.m_eAbilityType)
                Change(ability, ofSynergy, category->synergyType, character.*synergy.factor);
}

void CharacterAbilities::AdjustAbilitiesForSynergy_Revamp(CharacterDetails& character)
{
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities) AdjustForTeam(*ability, character);
}
