// How a character's abilities are ended from outside, and how those that every fighter has are started.
#include "engine/base/Contains.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/kinds/eMoveType.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Abilities = CharacterDetails::Abilities;

/// Ends the matching abilities. If there were any, shows on the player's side what was cancelled: a category, all
/// debuffs (NONE) or all buffs (MAX).
void Cancel(std::initializer_list<const Abilities*> lists, int playerNum, eAbilityCategoryType notice, auto matches)
{
    // Remembers whether at least one ability was stopped, across all the lists, so that one call
    // shows at most one notice however many abilities end.
    bool hasEnded = false;
    for (const Abilities* abilities : lists)
        for (const Ptr<AbilityBase>& ability : *abilities) {
            // Abilities that match but aren't running are passed over, so they can't cause a
            // notice about something the player never had active.
            if (!ability->IsActive() || !matches(*ability)) continue;
            ability->StopAbility(true);
            hasEnded = true;
        }
    if (hasEnded) NoticeEvents::OnRemoveAbilityEvent(playerNum, notice);
}

/// Returns the first matching ability that doesn't belong to a signature move.
const AbilityBase* FindPlain(const Abilities& abilities, auto matches)
{
    // Abilities of signature moves are left out here, once for all callers; they depend on one
    // particular move and would distort the answers about the deck and the preferred move.
    const auto found = std::ranges::find_if(
        abilities, [&](const Ptr<AbilityBase>& a) { return !a->m_IsSigMoveAbility && matches(*a); });
    // The result is a plain pointer to an ability that the character's list holds, so use it at
    // once and don't keep it.
    return found == abilities.end() ? nullptr : found->Get();
}

// Returns the category of the first plain ability that is in the given set. The character's list
// decides the order, not the set: with DECK_REDUCE_COST ahead of DECK_NODQ in the list,
// getDeckAbility returns DECK_REDUCE_COST, although DECK_NODQ is named first there.
eAbilityCategoryType FirstOf(const Abilities& abilities, std::initializer_list<eAbilityCategoryType> categories)
{
    const AbilityBase* ability =
        FindPlain(abilities, [&](const AbilityBase& a) { return Contains(categories, a.m_eAbilityType); });
    return ability ? ability->m_eAbilityType : eAbilityCategoryType::NONE;
}

/// The kind of move for which an ability waits.
eMoveType MoveOf(eAbilityTriggerType trigger)
{
    // MAX stands for "no such move". The searches below rely on it to pass over abilities with
    // other triggers, so a trigger added here also starts to count in them.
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

void CharacterAbilities::CancelAllAbilitiesOnTagOut(CharacterDetails& character)
{
    // Emptied first, so that the list describes only this tag and keeps no buffs from an earlier
    // one.
    character.m_ActiveBuffsOnTagOut.clear();
    for (const Ptr<AbilityBase>& ability : GetAllAbilities(character))
        if (ability->IsActive() && ability->GetIsBuff()) character.m_ActiveBuffsOnTagOut.push_back(ability);
    // Must come after the loop, which chooses by IsActive: once everything has been stopped, there
    // would be no running buffs left to remember.
    CancelAllAbilities(character);
}

// Stops everything without asking whether it is active and without a notice, unlike the
// cancellations by other abilities further down.
void CharacterAbilities::CancelAllAbilities(CharacterDetails& character)
{
    for (const Ptr<AbilityBase>& ability : GetAllAbilities(character)) ability->StopAbility(true);
    // These two are held in fields of their own and may be null, hence the separate loop with its
    // check.
    for (const Ptr<AbilityBase>& ability : {character.m_StunAbility, character.m_TauntAbility})
        if (ability) ability->StopAbility(true);
}

// Stops those abilities of the main list whose kind is aimed at the other side. GetAbilityPlayer
// is asked as if player 1 were the owner, so any answer but 1 means the opponent, and the real
// player number isn't needed.
void CharacterAbilities::CancelDebuffAbilitiesOnTagOut(CharacterDetails& character)
{
    // Loops over a copy, so the loop stays valid even if stopping an ability changes the
    // character's list.
    for (const Ptr<AbilityBase>& ability : Abilities(character.m_MyCharAbilities))
        if (AbilityBase::GetAbilityPlayer(ability->m_eAbilityType, 1) != 1) ability->StopAbility(true);
}

// --- By other abilities

void CharacterAbilities::CancelSpecificAbility(CharacterDetails& character, int playerNum,
                                               eAbilityCategoryType category)
{
    // Searches the main list only. Power abilities and passive ones of the same category keep
    // running.
    Cancel({&character.m_MyCharAbilities}, playerNum, category,
           [&](const AbilityBase& a) { return a.m_eAbilityType == category && !a.isPowerAbility && !a.isPassive; });
}
void CharacterAbilities::CancelSpecificAnyAbility(CharacterDetails& character, int playerNum,
                                                  eAbilityCategoryType category)
{
    // The same choice as in CancelSpecificAbility, but the advanced abilities are searched too;
    // both lists share one notice.
    Cancel({&character.m_MyCharAbilities, &character.m_MyCharAdvAbilities}, playerNum, category,
           [&](const AbilityBase& a) { return a.m_eAbilityType == category && !a.isPowerAbility && !a.isPassive; });
}
void CharacterAbilities::CancelPassiveAbility(CharacterDetails& character, int playerNum, eAbilityCategoryType category)
{
    // Takes just the passive abilities that the two methods above spare. Power abilities aren't
    // excluded here, so one that is also passive ends as well.
    Cancel({&character.m_MyCharAbilities, &character.m_MyCharAdvAbilities}, playerNum, category,
           [&](const AbilityBase& a) { return a.m_eAbilityType == category && a.isPassive; });
}

// --- Those of every fighter

bool CharacterAbilities::attemptTriggerStunAbility(CharacterDetails& character, int playerNum)
{
    if (GameManager::Mode() == eGameMode::TRAINING || !character.m_StunAbility) return false;
    // The players are numbered 1 and 2, so 3 minus one gives the other: 3 - 1 = 2 and 3 - 2 = 1.
    const int defender = 3 - playerNum;
    const ControlsScript* fighter = KRN::GetControlsScript(defender);
    // The defender's own abilities are asked, under the defender's number, so the notice of a
    // resisted stun appears on that side. The call also draws a random number, so moving it ahead
    // of the check above would shift the fight's random sequence.
    if (fighter && CharacterAbilities::didAbilityResist_Revamp(*fighter->m_CharacterDetailsRef,
                                                               eAbilityCategoryType::STUN, defender))
        return false;
    character.m_StunAbility->StartAbilityForced(playerNum);
    return true;
}

// Unlike the stun, this asks for neither the mode nor a resistance; a character without the
// ability is simply skipped.
void CharacterAbilities::TriggerTauntEnergyGainAbility(CharacterDetails& character, int playerNum)
{
    if (character.m_TauntAbility) character.m_TauntAbility->StartAbilityForced(playerNum);
}

// --- Back to the start

void CharacterAbilities::ResetPityValueForAbilities(CharacterDetails& character)
{
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities) ability->ResetPityValue();
}

// --- Questions of the deck and the computer

eAbilityCategoryType CharacterAbilities::getDeckAbility(const CharacterDetails& character)
{
    using enum eAbilityCategoryType;
    return FirstOf(character.m_MyCharAbilities, {DECK_NODQ, DECK_SUBMISSION, DECK_REDUCE_COST});
}
eAbilityCategoryType CharacterAbilities::getDeckAbilityOpp(const CharacterDetails& character)
{
    using enum eAbilityCategoryType;
    return FirstOf(character.m_MyCharAbilities,
                   {DECK_NO_SUPER, DECK_NO_SIGNATURE, DECK_NO_SPECIAL, DECK_INCREASE_COST});
}

eMoveType CharacterAbilities::getMoveTriggerPref(const CharacterDetails& character)
{
    // Only abilities that wait for the fighter's own success count, and the first in the list
    // wins. One that waits for CHARGE_SUCESS gives CHARGE; MAX means that no ability favours a
    // move.
    const AbilityBase* ability = FindPlain(character.m_MyCharAbilities, [](const AbilityBase& a) {
        return !a.m_triggerOnOppSuccess && MoveOf(a.m_eTriggerType) != eMoveType::MAX;
    });
    return ability ? MoveOf(ability->m_eTriggerType) : eMoveType::MAX;
}
eMoveType CharacterAbilities::getMoveTriggerPrefOpp(const CharacterDetails& character)
{
    const AbilityBase* ability = FindPlain(character.m_MyCharAbilities, [](const AbilityBase& a) {
        const eMoveType move = MoveOf(a.m_eTriggerType);
        // A dodge by the opponent is no answer here: such an ability is passed over and the search
        // goes on to the next one.
        return a.m_triggerOnOppSuccess && move != eMoveType::MAX && move != eMoveType::DASH_BACKWARD;
    });
    return ability ? MoveOf(ability->m_eTriggerType) : eMoveType::MAX;
}

bool CharacterAbilities::getHasTimeIntervalAbility(const CharacterDetails& character)
{
    return FindPlain(character.m_MyCharAbilities, [](const AbilityBase& a) {
        // Either trigger is enough: the one that starts the ability or the one that feeds its
        // power.
        return a.m_eTriggerType == eAbilityTriggerType::TIME_INTERVAL ||
               a.m_eAbilityPowerSpecificTriggerType == eAbilityTriggerType::TIME_INTERVAL;
    });
}

bool CharacterAbilities::HasAbility(const CharacterDetails& character, eCharacterAbility kind)
{
    // Looks at the character's five shared places, not at the lists of abilities. NONE never
    // matches, so asking for it gives false even if a place holds NONE.
    for (const SharedAbility* place :
         {&character.m_SharedAbility1, &character.m_SharedAbility2, &character.m_SharedAbility3,
          &character.m_SharedAbility4, &character.m_SharedAbility5})
        if (kind != eCharacterAbility::NONE && place->abilityName == kind) return true;
    return false;
}
