// The abilities that a character brings into a fight: made from his definition, and what nodes, managers and opponents
// add for a while.
#include "core/helpers/Utility.h"
#include "engine/data/Texts.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "items/kinds/eTeamManagerName.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/DynamicAbility.h"
#include "roster/abilities/TeamManagerAbility.h"

#include <algorithm>
#include <cmath>

namespace {

using Abilities = CharacterDetails::Abilities;

/// To his numbers, as they are now.
void Fit(AbilityBase& ability, CharacterDetails& character)
{
    ability.Init(character);
    ability.ModifyAbilityParams();
}

void RemoveWhere(Abilities& abilities, auto matches)
{
    std::erase_if(abilities, [&](const Ptr<AbilityBase>& ability) { return matches(*ability); });
}

/// Triggers by who the opponent is.
bool IsCharacterType(eAbilityTriggerType trigger)
{
    return trigger >= eAbilityTriggerType::START_1STAR && trigger <= eAbilityTriggerType::START_SHOWMAN;
}

/// A random ability would draw anew for the thief: he gets the kind that its set stands for.
eCharacterAbility AsStolen(eCharacterAbility kind)
{
    using enum eCharacterAbility;
    switch (kind) {
    case RANDOM_BUFF:
    case RANDOM_DAMAGE:
        return DAMAGE;
    case RANDOM_DEBUFF:
    case RANDOM_ENERGY:
        return ENERGY_BLEED;
    case RANDOM_HEALTH:
        return HEALTH_BLEED;
    case RANDOM_CHARGE:
        return DAMAGE_CHARGE;
    case RANDOM_SPECIAL:
        return DAMAGE_SPECIAL;
    case RANDOM_SIGNATURE:
        return DAMAGE_SIGNATURE;
    case RANDOM_NO_REVERSE:
        return NO_REVERSE_SIGNATURE;
    case RANDOM_CRITICAL_NEXT:
        return CRITICAL_NEXT_SIGNATURE;
    case RANDOM_T2T:
        return DAMAGE_T2T;
    case RANDOM_CRITICAL:
        return CRITICAL_RATE;
    default:
        return kind;
    }
}

}

Ptr<AbilityBase> CharacterDetails::MakeAbility(eCharacterAbility kind)
{
    return AbilityCollection::Current().GetAbility(kind, *m_abilityHeap);
}

// --- From his definition

void CharacterDetails::InitializeCharAbilities_Revamp()
{
    m_MyCharAbilities.clear();
    m_MyCharAdvAbilities.clear();
    m_ActiveBuffsOnTagOut.clear();
    m_SpecialAbility = m_BlockerAbility = nullptr;
    m_abilityHeap = std::make_unique<Heap>();

    const auto add = [this](eCharacterAbility kind, auto configure) {
        const Ptr<AbilityBase> ability = MakeAbility(kind);
        if (!ability) return;
        configure(*ability);
        m_MyCharAbilities.push_back(ability);
    };
    add(m_SignatureAbility.abilityName, [this](AbilityBase& ability) {
        ability.SetVariablesPowerAbility(m_SignatureAbility, m_PowerAbilityParam, m_PowerAbilityDuration,
                                         m_PowerAbilityPowerCountMax);
    });
    if (enablePassiveAbilities && m_OverDriveLevel > 0)
        add(m_PassiveAbility, [](AbilityBase& ability) { ability.SetVariablesPassiveAbility_Revamp(true); });
    for (const SharedAbility* place :
         {&m_SharedAbility1, &m_SharedAbility2, &m_SharedAbility3, &m_SharedAbility4, &m_SharedAbility5})
        add(place->abilityName, [place](AbilityBase& ability) { ability.SetVariables(*place); });
    for (const SignatureMoveAbility* place : {&m_SigMoveAbility1, &m_SigMoveAbility2, &m_SigMoveAbility3})
        add(place->abilityName, [place](AbilityBase& ability) {
            ability.SetVariablesSigMove(*place);
            ability.SetSignatureMoveParam(*place);
        });
    for (const AdvanceAbilityData& design : m_AdvanceAbilityData) AddAdvanceAbilities(design);

    m_StunAbility = MakeAbility(eCharacterAbility::STUN_LOW_HEALTH);
    m_TauntAbility = MakeAbility(eCharacterAbility::ENERGY_GAIN_TAUNT);
    for (const Ptr<AbilityBase>& ability : {m_StunAbility, m_TauntAbility})
        if (ability) ability->Init(*this);
    RefreshCharAbilities_Revamp();
}

void CharacterDetails::AddAdvanceAbilities(const AdvanceAbilityData& design)
{
    Ptr<AdvanceAbility> first;
    for (size_t place = 0; place < design.m_AdvAbilityList.size(); ++place) {
        const AbilityDefinition* definition =
            AbilityCollection::Current().GetDefinition(design.m_AdvAbilityList[place]);
        if (!definition) continue;
        const Ptr<AdvanceAbility> ability = m_abilityHeap->Make<AdvanceAbility>(design, place, *definition);
        if (place == 0) first = ability;
        if (place == 1) ability->m_ParentAbility = first;
        m_MyCharAdvAbilities.push_back(ability);
    }
}

void CharacterDetails::RefreshCharAbilities_Revamp()
{
    RemoveWhere(m_MyCharAbilities, [](const AbilityBase& ability) { return ability.isStolenAbility; });
    for (const Ptr<AbilityBase>& ability : m_MyCharAbilities) {
        Fit(*ability, *this);
        ability->SetProbabilities(m_characterRarity);
    }
    for (const Ptr<AbilityBase>& ability : m_MyCharAdvAbilities) {
        ability->Init(*this);
        static_cast<AdvanceAbility&>(*ability).SetAdvanceProbabilities();
    }
}

void CharacterDetails::ModifyAbilities()
{
    for (const Ptr<AbilityBase>& ability : m_MyCharAbilities) {
        if (ability->m_isManagerAbility) continue; // as strong as the manager made it
        ability->ModifyAbilityParams();
        ability->SetProbabilities(m_characterRarity);
    }
}

std::shared_ptr<CharacterDetails> CharacterDetails::ForFight() const
{
    std::shared_ptr<CharacterDetails> fighter = ForQuickMatch();
    fighter->SetCurrentHealth(m_CurrentHealthFactor * fighter->m_Health);
    for (const Ptr<AbilityBase>& ability : m_MyCharAbilities)
        if (ability->m_isDynamicAbility)
            fighter->AddDynamicAbility_Revamp({.m_ability = ability->m_eAbility,
                                               .m_abilityTrigger = ability->m_eTriggerType,
                                               .m_onOppSuccess = ability->m_triggerOnOppSuccess});
    return fighter;
}

// --- From a node, an episode or the team's manager

void CharacterDetails::AddDynamicAbility_Revamp(const DynamicAbilityGroup& group)
{
    const Ptr<AbilityBase> ability = MakeAbility(group.m_ability);
    if (!ability) return;
    ability->m_isDynamicAbility = true;
    ability->m_eTriggerType = group.m_abilityTrigger;
    ability->m_triggerOnOppSuccess = group.m_onOppSuccess;
    if (group.m_abilityTrigger == eAbilityTriggerType::PASSIVE) {
        ability->m_duration = ability->m_durationLerped = 0.0f;
        ability->SetVariablesPassiveAbility_Revamp(false);
    }
    if (IsCharacterType(group.m_abilityTrigger)) ability->SetVariablesCharTypeTrigger();
    Fit(*ability, *this);
    ability->SetProbabilities(m_characterRarity);
    m_MyCharAbilities.push_back(ability);
}

void CharacterDetails::AddDynamicAbilityCachedData_Revamp(const std::vector<DynamicAbilityGroup>& ofNode,
                                                          const std::vector<DynamicAbilityGroup>& ofEpisode)
{
    for (const DynamicAbilityGroup& group : ofNode) AddDynamicAbility_Revamp(group);
    for (const DynamicAbilityGroup& group : ofEpisode) AddDynamicAbility_Revamp(group);
}

void CharacterDetails::RemoveDynamicAbilities_Revamp()
{
    RemoveWhere(m_MyCharAbilities, [](const AbilityBase& ability) { return ability.m_isDynamicAbility; });
}

void CharacterDetails::AddManagerAbility_Revamp(const TeamManagerAbilities& abilities, float rankFactor,
                                                eTeamManagerName manager)
{
    const float part = std::clamp(rankFactor, 0.0f, 1.0f);
    for (const TeamManagerAbility& place : abilities.m_TeamManagerAbilityList) {
        const Ptr<AbilityBase> ability = MakeAbility(place.m_ability);
        if (!ability) continue;
        ability->m_isManagerAbility = true;
        ability->AbilityName = Texts::Get("k_ABILITY_NAME_" + EnumText(manager));
        ability->m_eTriggerType = place.m_abilityTrigger;
        ability->m_triggerOnOppSuccess = place.m_onOppSuccess;
        if (place.m_abilityTrigger == eAbilityTriggerType::PASSIVE || place.m_isPassive)
            ability->SetVariablesPassiveAbility_Revamp(false);
        Fit(*ability, *this);
        ability->SetManagerAbilityValues(std::lerp(place.m_durationMin, place.m_durationMax, part),
                                         std::lerp(place.m_paramterMin, place.m_paramterMax, part),
                                         std::lerp(place.m_probabilityMin, place.m_probabilityMax, part));
        m_MyCharAbilities.push_back(ability);
    }
}

void CharacterDetails::RemoveManagerAbilities_Revamp()
{
    RemoveWhere(m_MyCharAbilities, [](const AbilityBase& ability) { return ability.m_isManagerAbility; });
}

// --- From the opponent

SignatureMoveAbility CharacterDetails::GetSignatureAbilityByButton(eMyButton button) const
{
    for (const SignatureMoveAbility* place : {&m_SigMoveAbility1, &m_SigMoveAbility2, &m_SigMoveAbility3})
        if (place->abilityMove == button) return *place;
    return {};
}

void CharacterDetails::SetStealSignatureAbility(const SignatureMoveAbility& signature)
{
    m_StealSigMoveAbility.abilityName = AsStolen(signature.abilityName);
    m_StealSigMoveAbility.abilityMove = signature.abilityMove;
    m_StealSigMoveAbility.triggerAtStart = signature.triggerAtStart;
    const bool isTaken = std::ranges::any_of(m_MyCharAbilities, [&](const Ptr<AbilityBase>& ability) {
        return ability->m_SigMoveAbilityBtn == signature.abilityMove;
    });
    const Ptr<AbilityBase> ability = isTaken ? nullptr : MakeAbility(m_StealSigMoveAbility.abilityName);
    if (!ability) return;
    ability->SetVariablesSigMove(m_StealSigMoveAbility);
    Fit(*ability, *this);
    ability->SetProbabilities(m_characterRarity);
    m_MyCharAbilities.push_back(ability);
}

void CharacterDetails::removeStolenAbility()
{
    RemoveWhere(m_MyCharAbilities,
                [](const AbilityBase& ability) { return ability.isStolenAbility && ability.forceRemove; });
}

// --- Stacks

bool CharacterDetails::ConsumeAbilityStacks(eCharacterAbility kind, int stacks, int playerNum)
{
    const ControlsScript* fighter = KRN::GetControlsScript(playerNum);
    if (!fighter || !fighter->m_CharacterDetailsRef) return false;
    const Abilities abilities = fighter->m_CharacterDetailsRef->GetAbilitiesByKey_Revamp(kind);
    int running = 0;
    for (const Ptr<AbilityBase>& ability : abilities) running += ability->ActiveCount();
    if (abilities.empty() || running < stacks) return false;

    for (const Ptr<AbilityBase>& ability : abilities) {
        if (ability->m_bIsAdvanceAbility) continue;
        for (int left = ability->ActiveCount(); left > 0; --left)
            if (ability->RemoveAbilityStacks(1) && --stacks < 1) return true;
    }
    return false;
}
