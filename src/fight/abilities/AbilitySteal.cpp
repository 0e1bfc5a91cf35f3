// Abilities that copy one of the opponent's abilities, or switch some of them off.
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/events/AbilityEvents.h"
#include "fight/kinds/eMyButton.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;
using Kind = eCharacterAbility;

// Abilities that steal passives are excluded, so a thief can't obtain another thief.
bool IsPassiveToTake(const AbilityBase& ability)
{
    return (ability.isPassive || ability.m_IsDefaultPassiveAbility) && ability.m_eAbility != Kind::PASSIVE_STEAL &&
           !ability.isPowerAbility && !ability.m_IsSigMoveAbility;
}

// Sets the flag and reports it, but neither stops nor starts the ability. Its timers and its
// active state stay as they are.
void SwitchOn(AbilityBase& ability, bool isOn)
{
    ability.isDisabled = !isOn;
    AbilityEvents::OnActiveAbilityUpdateEvent(ability.m_PlayerNum, &ability);
}

}

// Gives the abilities that have to be switched or removed together. The result is a separate list
// of references, so callers may stop its members while they go through it.
AbilityBase::Abilities AbilityBase::OfSameDesign()
{
    if (!m_bIsAdvanceAbility) return {this};
    const AdvanceAbilityData& design = static_cast<AdvanceAbility*>(this)->Design();
    Abilities same = a_charRef->m_MyCharAdvAbilities;
    std::erase_if(same, [&](const Ptr<AbilityBase>& ability) {
        // Designs are compared by address, so abilities belong together if they share one
        // AdvanceAbilityData object, not if their data merely look alike.
        return &static_cast<AdvanceAbility&>(*ability).Design() != &design;
    });
    return same;
}

// Adds a new ability to a fighter without starting it. Owner and player number are set before it
// enters the list, because the other methods reach both fighters through them.
Ptr<AbilityBase> AbilityBase::Join(ControlsScript& fighter, const AbilityDefinition& definition)
{
    CharacterDetails& character = *fighter.m_CharacterDetailsRef;
    const Ptr<AbilityBase> ability = character.AbilityHeap().Make<AbilityBase>(definition);
    ability->a_charRef = &character;
    ability->m_PlayerNum = fighter.playerNum;
    // With this mark, StopAbility flags the ability for removal when it ends, unless
    // isStolenAbilityNotToRemove is set too.
    ability->isStolenAbility = true;
    character.m_MyCharAbilities.push_back(ability);
    return ability;
}

// Join builds the copy from the definition alone, so the traits that belong to the ability itself
// are carried over here one by one. A new trait of this kind has to be added to the list, or
// copies will lack it.
Ptr<AbilityBase> AbilityBase::CreateStolenAbility(const AbilityBase& original, ControlsScript& receiver) const
{
    const Ptr<AbilityBase> copy = Join(receiver, original);
    copy->isPassive = original.isPassive;
    copy->m_IsDefaultPassiveAbility = original.m_IsDefaultPassiveAbility;
    copy->m_isEndlessAbility = original.m_isEndlessAbility;
    copy->isPersistent = original.isPersistent;
    copy->m_IsSigMoveAbility = original.m_IsSigMoveAbility;
    copy->m_SigMoveAbilityBtn = original.m_SigMoveAbilityBtn;
    copy->m_TriggerSigMoveStart = original.m_TriggerSigMoveStart;
    const bool takesPassives = m_eAbility == Kind::PASSIVE_STEAL || m_eAbility == Kind::GAIN_PASSIVE ||
                               (m_eAbility == Kind::RANDOM_COPY && original.isPassive);
    // Copies of passives take the value that the original has at this moment, not one worked out
    // for the receiver.
    if (takesPassives) copy->m_AbilityParam1Lerped = original.Param1();
    return copy;
}

AbilityBase::Abilities AbilityBase::GetAbilitiesToSteal() const
{
    const CharacterDetails &mine = *Owner().m_CharacterDetailsRef, &theirs = *Opponent().m_CharacterDetailsRef;
    Abilities candidates;
    if ((m_eAbility == Kind::PASSIVE_STEAL || m_eAbility == Kind::GAIN_PASSIVE) && theirs.m_OverDriveLevel >= 1) {
        // Takes the first fitting passive of each list, so there are at most two candidates: one
        // regular and one advance ability.
        for (const auto* list : {&theirs.m_MyCharAbilities, &theirs.m_MyCharAdvAbilities}) {
            const auto found =
                std::ranges::find_if(*list, [](const Ptr<AbilityBase>& a) { return IsPassiveToTake(*a); });
            if (found != list->end()) candidates.push_back(*found);
        }
        return candidates;
    }
    const bool copies = m_eAbility == Kind::RANDOM_COPY,
               hasSignature = mine.m_SigMoveAbility1.abilityName != Kind::NONE;
    // The ability named here is kept out of the draw for copies. NONE means that there is nothing
    // to avoid.
    const Kind stolenBefore = mine.m_StealSigMoveAbility.abilityName;
    for (const Ptr<AbilityBase>& ability : theirs.m_MyCharAbilities) {
        if (ability->isPowerAbility) continue;
        // A copy may be of a signature move's ability if the own fighter has one too, since
        // StealAbility ties the copy to that move's button. The other thieves accept buffs that
        // are neither passive nor tied to a signature move.
        const bool fits = copies ? (hasSignature || !ability->m_IsSigMoveAbility) &&
                                       (stolenBefore == Kind::NONE || ability->m_eAbility != stolenBefore)
                                 : ability->GetIsBuff() && !ability->isPassive && !ability->m_IsSigMoveAbility;
        if (fits) candidates.push_back(ability);
    }
    return candidates;
}

void AbilityBase::StealAbility()
{
    const bool copies = m_eAbilityType == Category::RANDOM_COPY;
    if (copies && randomAbilityStealRef) { // this ability has copied one already, and keeps the copy
        // The kept copy is started again when it has run out. If it still runs, it is left alone.
        if (!randomAbilityStealRef->IsActive()) randomAbilityStealRef->StartAbility();
        return;
    }
    const Abilities candidates = GetAbilitiesToSteal();
    // Cleared before the choice, so that with no candidates the ability doesn't show the result of
    // an earlier run.
    randomType = Kind::NONE;
    randomCategoryType = Category::NONE;
    randomAbilityStealRef = nullptr;
    if (candidates.empty()) return;
    AbilityBase& original =
        *candidates[static_cast<size_t>(GetRandomAbilityIndex(static_cast<int>(candidates.size())))];
    const Ptr<AbilityBase> copy = CreateStolenAbility(original, Owner());
    randomAbilityStealRef = copy;
    // This kind takes the ability away from the opponent. For the others the original goes on
    // beside the copy.
    if (m_eAbility == Kind::PASSIVE_STEAL) original.StopAbility(true);
    // Lets a copy from RANDOM_COPY survive its own end, as the check at the top expects to find it
    // again at the next start.
    copy->isStolenAbilityNotToRemove = copies;
    if (copies) {
        randomType = copy->m_eAbility;
        randomCategoryType = copy->m_eAbilityType;
        // The original's button belongs to the opponent's move, so the copy is bound to the
        // signature move of its new fighter.
        if (copy->m_IsSigMoveAbility) {
            copy->m_eTriggerType = eAbilityTriggerType::SPECIFIC_MOVE;
            copy->m_SigMoveAbilityBtn = a_charRef->m_SigMoveAbility1.abilityMove;
        }
        if (!copy->isPassive) return; // the copy waits for its own event
    }
    // Reached by all thefts except copies of abilities that aren't passive.
    copy->StartAbility();
}

// --- Switching off

void AbilityBase::BlockerAbilityReroll()
{
    // Fills the lists up to the limit and adds to what they hold. Whoever wants a fresh choice has
    // to empty them first, as EndOthersAbilities and ResetBlockerAbilityParameters do.
    CharacterDetails &mine = *Owner().m_CharacterDetailsRef, &theirs = *Opponent().m_CharacterDetailsRef;
    std::vector<AbilityBase*> candidates;
    for (const auto* list : {&theirs.m_MyCharAbilities, &theirs.m_MyCharAdvAbilities})
        for (const Ptr<AbilityBase>& ability : *list)
            if (ability->IsActive() && ability->m_eAbilityType != Category::DISABLE_OPP_ABILITIES_DYNAMIC &&
                ability->m_eAbility != Kind::STUN_LOW_HEALTH && ability->m_eAbility != Kind::ENERGY_GAIN_TAUNT)
                candidates.push_back(ability.Get());
    const auto switchedOff = [&] {
        return static_cast<float>(mine.m_DisalbedAbilitiesOpp.size() + mine.m_DisalbedAdvanceAbilitiesOpp.size());
    };
    // A parameter of 2.7 allows 2, 0.5 allows 1, and one that isn't finite also allows 1.
    const float most = std::isfinite(Param1()) ? std::max(std::trunc(Param1()), 1.0f) : 1.0f;
    while (switchedOff() < most && !candidates.empty()) {
        // The loop's condition keeps the list from being empty here, so the index needs no test.
        const int index = GetRandomAbilityIndex(static_cast<int>(candidates.size()));
        AbilityBase& chosen = *candidates[static_cast<size_t>(index)];
        // Without this, the same ability could be drawn again and use up the limit.
        candidates.erase(candidates.begin() + index);
        // The two lists hold different keys, the design's number or the category.
        // ResetBlockerAbilityParameters searches by the same keys.
        if (chosen.m_bIsAdvanceAbility)
            mine.m_DisalbedAdvanceAbilitiesOpp.push_back(
                static_cast<AdvanceAbility&>(chosen).Design().m_eAdvanceAbility);
        else
            mine.m_DisalbedAbilitiesOpp.push_back(chosen.m_eAbilityType);
        for (const Ptr<AbilityBase>& ability : chosen.OfSameDesign()) SwitchOn(*ability, false);
        Glow();
    }
}

// Switches on again what BlockerAbilityReroll has switched off. With clearReference the ability
// also gives up its role, as at its end; without it, it stays in charge and can choose again.
void AbilityBase::ResetBlockerAbilityParameters(bool clearReference)
{
    // StopAbility calls this for abilities of every category, so all but the blocker that is in
    // charge have to leave here.
    if (m_eAbilityType != Category::DISABLE_OPP_ABILITIES_DYNAMIC || m_PlayerNum == 0 || !a_charRef ||
        a_charRef->m_BlockerAbility.Get() != this)
        return;
    const CharacterDetails& theirs = *Opponent().m_CharacterDetailsRef;
    for (Category category : a_charRef->m_DisalbedAbilitiesOpp) {
        const auto found = std::ranges::find_if(
            theirs.m_MyCharAbilities, [&](const Ptr<AbilityBase>& a) { return a->m_eAbilityType == category; });
        if (found == theirs.m_MyCharAbilities.end()) continue;
        // The event is sent just for abilities that really change.
        if ((*found)->isDisabled) SwitchOn(**found, true);
        (*found)->isRemoved = false;
    }
    for (const Ptr<AbilityBase>& ability : theirs.m_MyCharAdvAbilities) {
        const int design = static_cast<AdvanceAbility&>(*ability).Design().m_eAdvanceAbility;
        if (std::ranges::find(a_charRef->m_DisalbedAdvanceAbilitiesOpp, design) ==
            a_charRef->m_DisalbedAdvanceAbilitiesOpp.end())
            continue;
        if (ability->isDisabled) SwitchOn(*ability, true);
        ability->isRemoved = false;
    }
    // Emptied so that the next choice starts counting from zero.
    a_charRef->m_DisalbedAbilitiesOpp.clear();
    a_charRef->m_DisalbedAdvanceAbilitiesOpp.clear();
    if (clearReference) a_charRef->m_BlockerAbility = nullptr;
}

/// Lets the opponent's ability that switches others off choose again, since this ability has ended.
void AbilityBase::ResetDisabledAbilities()
{
    // Reads and clears the flag in one step. An ability that wasn't switched off goes no further,
    // so an ordinary end doesn't cause a new choice.
    if (!std::exchange(isDisabled, false) || m_PlayerNum == 0) return;
    const Ptr<AbilityBase> blocker = Opponent().m_CharacterDetailsRef->m_BlockerAbility;
    if (!blocker) return;
    // First everything is switched on, then the choice is made anew. StopAbility has cleared
    // m_IsActive before it comes here, so the ability that just ended isn't meant to be chosen
    // again.
    blocker->ResetBlockerAbilityParameters(false);
    blocker->BlockerAbilityReroll();
}
