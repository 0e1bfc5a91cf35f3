// What ends a character's abilities from outside, and what starts the ones that every fighter has.
#include "engine/base/Contains.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/kinds/eMoveType.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Abilities = CharacterDetails::Abilities;

/// Says on the player's side which category it was: NONE for all debuffs, MAX for all buffs.
void Cancel(std::initializer_list<const Abilities*> lists, int playerNum, eAbilityCategoryType notice, auto matches)
{
    bool hasEnded = false;
    for (const Abilities* abilities : lists)
        for (const Ptr<AbilityBase>& ability : *abilities) {
            if (!ability->IsActive() || !matches(*ability)) continue;
            ability->StopAbility(true);
            hasEnded = true;
        }
    if (hasEnded) NoticeEvents::OnRemoveAbilityEvent(playerNum, notice);
}

/// Of the abilities that don't come with a signature move.
const AbilityBase* FindPlain(const Abilities& abilities, auto matches)
{
    const auto found = std::ranges::find_if(
        abilities, [&](const Ptr<AbilityBase>& a) { return !a->m_IsSigMoveAbility && matches(*a); });
    return found == abilities.end() ? nullptr : found->Get();
}

eAbilityCategoryType FirstOf(const Abilities& abilities, std::initializer_list<eAbilityCategoryType> categories)
{
    const AbilityBase* ability =
        FindPlain(abilities, [&](const AbilityBase& a) { return Contains(categories, a.m_eAbilityType); });
    return ability ? ability->m_eAbilityType : eAbilityCategoryType::NONE;
}

/// The move that an ability waits for.
eMoveType MoveOf(eAbilityTriggerType trigger)
{
    switch (trigger) {
    case eAbilityTriggerType::CHARGE_SUCESS:
        return eMoveType::CHARGE;
    case eAbilityTriggerType::SHARED_SP_SUCCESS:
        return eMoveType::SPECIAL_MOVE;
    case eAbilityTriggerType::SIGNATURE_SUCCESS:
        return eMoveType::SIGNATURE;
    case eAbilityTriggerType::DODGE_SUCCESS:
        return eMoveType::DASH_BACKWARD;
    default:
        return eMoveType::MAX;
    }
}

}

// --- Tags

void CharacterDetails::CancelAllAbilitiesOnTagOut()
{
    m_ActiveBuffsOnTagOut.clear();
    for (const Ptr<AbilityBase>& ability : GetAllAbilities())
        if (ability->IsActive() && ability->GetIsBuff()) m_ActiveBuffsOnTagOut.push_back(ability);
    for (const Ptr<AbilityBase>& ability : GetAllAbilities()) ability->StopAbility(true);
}

void CharacterDetails::CancelDebuffAbilitiesOnTagOut()
{
    for (const Ptr<AbilityBase>& ability : Abilities(m_MyCharAbilities))
        if (AbilityBase::GetAbilityPlayer(ability->m_eAbilityType, 1) != 1) ability->StopAbility(true);
}

// --- By other abilities

void CharacterDetails::CancelDebuffAbilities(int playerNum)
{
    Cancel({&m_MyCharAbilities}, playerNum, eAbilityCategoryType::NONE,
           [](const AbilityBase& a) { return a.GetIsDeBuff() && !a.isPowerAbility; });
}
void CharacterDetails::CancelBuffAbilities(int playerNum)
{
    Cancel({&m_MyCharAbilities}, playerNum, eAbilityCategoryType::MAX,
           [](const AbilityBase& a) { return a.GetIsBuff() && !a.isPowerAbility; });
}
void CharacterDetails::CancelSpecificAbility(int playerNum, eAbilityCategoryType category)
{
    Cancel({&m_MyCharAbilities}, playerNum, category,
           [&](const AbilityBase& a) { return a.m_eAbilityType == category && !a.isPowerAbility && !a.isPassive; });
}
void CharacterDetails::CancelSpecificAnyAbility(int playerNum, eAbilityCategoryType category)
{
    Cancel({&m_MyCharAbilities, &m_MyCharAdvAbilities}, playerNum, category,
           [&](const AbilityBase& a) { return a.m_eAbilityType == category && !a.isPowerAbility && !a.isPassive; });
}
void CharacterDetails::CancelPassiveAbility(int playerNum, eAbilityCategoryType category)
{
    Cancel({&m_MyCharAbilities, &m_MyCharAdvAbilities}, playerNum, category,
           [&](const AbilityBase& a) { return a.m_eAbilityType == category && a.isPassive; });
}

// --- Those of every fighter

bool CharacterDetails::attemptTriggerStunAbility(int playerNum)
{
    if (GameManager::Mode() == eGameMode::TRAINING || !m_StunAbility) return false;
    const int defender = 3 - playerNum;
    const ControlsScript* fighter = KRN::GetControlsScript(defender);
    if (fighter && fighter->m_CharacterDetailsRef->didAbilityResist_Revamp(eAbilityCategoryType::STUN, defender))
        return false;
    m_StunAbility->StartAbilityForced(playerNum);
    return true;
}

void CharacterDetails::TriggerTauntEnergyGainAbility(int playerNum)
{
    if (m_TauntAbility) m_TauntAbility->StartAbilityForced(playerNum);
}
void CharacterDetails::TriggerSignatureAbility(int playerNum)
{
    if (m_SpecialAbility) m_SpecialAbility->StartAbilityForced(playerNum);
}
void CharacterDetails::SetTimeForSignatureAbilityTrigger(float seconds)
{
    if (m_SpecialAbility) m_SpecialAbility->SetDuration(seconds);
}

// --- Back to the start

void CharacterDetails::ResetPityValueForAbilities()
{
    for (const Ptr<AbilityBase>& ability : m_MyCharAbilities) ability->ResetPityValue();
}

void CharacterDetails::ResetAbilities()
{
    if (m_StealSigMoveAbility.abilityName != eCharacterAbility::NONE &&
        m_StealSigMoveAbility.abilityMove != eMyButton{}) {
        const auto stolen = std::ranges::find_if(m_MyCharAbilities, [this](const Ptr<AbilityBase>& ability) {
            return ability->m_SigMoveAbilityBtn == m_StealSigMoveAbility.abilityMove;
        });
        if (stolen != m_MyCharAbilities.end()) m_MyCharAbilities.erase(stolen);
        m_StealSigMoveAbility = {};
    }
    std::erase_if(m_MyCharAbilities, [](const Ptr<AbilityBase>& ability) { return ability->isStolenAbility; });
    for (const Ptr<AbilityBase>& ability : GetAllAbilities()) ability->ResetAbility();
}

// --- What the deck and the computer want to know

eAbilityCategoryType CharacterDetails::getDeckAbility() const
{
    using enum eAbilityCategoryType;
    return FirstOf(m_MyCharAbilities, {DECK_NODQ, DECK_SUBMISSION, DECK_REDUCE_COST});
}
eAbilityCategoryType CharacterDetails::getDeckAbilityOpp() const
{
    using enum eAbilityCategoryType;
    return FirstOf(m_MyCharAbilities, {DECK_NO_SUPER, DECK_NO_SIGNATURE, DECK_NO_SPECIAL, DECK_INCREASE_COST});
}

eMoveType CharacterDetails::getMoveTriggerPref() const
{
    const AbilityBase* ability = FindPlain(m_MyCharAbilities, [](const AbilityBase& a) {
        return !a.m_triggerOnOppSuccess && MoveOf(a.m_eTriggerType) != eMoveType::MAX;
    });
    return ability ? MoveOf(ability->m_eTriggerType) : eMoveType::MAX;
}
eMoveType CharacterDetails::getMoveTriggerPrefOpp() const
{
    const AbilityBase* ability = FindPlain(m_MyCharAbilities, [](const AbilityBase& a) {
        const eMoveType move = MoveOf(a.m_eTriggerType);
        return a.m_triggerOnOppSuccess && move != eMoveType::MAX && move != eMoveType::DASH_BACKWARD;
    });
    return ability ? MoveOf(ability->m_eTriggerType) : eMoveType::MAX;
}

bool CharacterDetails::getHasTimeIntervalAbility() const
{
    return FindPlain(m_MyCharAbilities, [](const AbilityBase& a) {
        return a.m_eTriggerType == eAbilityTriggerType::TIME_INTERVAL ||
               a.m_eAbilityPowerSpecificTriggerType == eAbilityTriggerType::TIME_INTERVAL;
    });
}

bool CharacterDetails::HasAbility(eCharacterAbility kind) const
{
    for (const SharedAbility* place :
         {&m_SharedAbility1, &m_SharedAbility2, &m_SharedAbility3, &m_SharedAbility4, &m_SharedAbility5})
        if (kind != eCharacterAbility::NONE && place->abilityName == kind) return true;
    return false;
}
