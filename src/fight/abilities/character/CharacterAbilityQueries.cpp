// A character's abilities in each step of a fight, and the questions that the fight asks about them.
#include "engine/base/Contains.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Abilities = CharacterDetails::Abilities;

/// Updates the value with which the ability grows: one of its owner, or one of the opponent.
void UpdatePowerValue(AbilityBase& ability, int owner)
{
    using enum eAbilityPowerTriggerType;
    const eAbilityPowerTriggerType type = ability.m_eAbilityPowerTriggerType;
    // The comparisons in this function rely on the order of the enumeration: health, energy and
    // combo types come before the counts of abilities, buffs and debuffs. Types outside this range
    // have no value to refresh here.
    if (type < HEALTH_HIGH || type > oppDEBUFFS_ACTIVE) return;
    // in the enumeration, each kind for the opponent follows the one for the owner
    const bool isOpponents = (static_cast<int>(type) - static_cast<int>(HEALTH_HIGH)) % 2 == 1;
    // Players are numbered 1 and 2, so 3 - owner gives the other one: owner 1 reads side 2, and
    // owner 2 reads side 1.
    const int side = isOpponents ? 3 - owner : owner;
    // Energy comes first because it is read from the level manager and needs no fighters. The two
    // energy systems belong to sides 1 and 2, so `side` must already be resolved; "opponent" in
    // the member's name isn't relative to the ability's owner.
    if (type >= ENERGY_HIGH && type <= oppENERGY_LOW) {
        const LevelManager& level = *KRN::MyLevelManager;
        const EnergySystem& energy = side == 1 ? *level.m_playerEnergySystem : *level.m_opponentEnergySystem;
        return ability.updatePowerEnergy(energy.m_energy, energy.m_maxEnergy);
    }
    // The remaining values come from the fighters. If either is absent, the ability keeps the
    // value of its last update.
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    const ControlsScript& fighter = *KRN::GetControlsScript(side);
    const CharacterDetails& character = *fighter.m_CharacterDetailsRef;
    // Testing upper bounds is enough from here on: smaller types were caught by the branch before,
    // and energy types have already returned.
    if (type <= oppHEALTH_LOW) {
        if (KRN::p1ControlsScript->m_healthManager && KRN::p2ControlsScript->m_healthManager)
            ability.updatePowerHealth(fighter.m_healthManager->FactorHealth());
    } else if (type <= oppCOMBO_LOW) {
        ability.updatePowerCombo(fighter.streak.comboCount);
    } else if (type <= oppABILITIES_ACTIVE) {
        // The ability is passed along so that it doesn't strengthen itself: with three running
        // abilities including this one, it grows by two. If the opponent's abilities are counted,
        // it isn't among them and nothing is left out.
        ability.updatePowerAbilityCount(CharacterAbilities::getNumActiveAbilities(character, &ability));
    } else if (type <= oppBUFFS_ACTIVE) {
        ability.updatePowerAbilityCount(CharacterAbilities::getNumActiveBuffAbilities(character, &ability));
    } else {
        ability.updatePowerAbilityCount(CharacterAbilities::getNumActiveDeBuffAbilities(character, &ability));
    }
}

// The result keeps the order of the list and holds handles to the same abilities, so a change made
// through it reaches the character. Entries are dereferenced without a check, so the list must not
// contain null.
Abilities Where(const Abilities& abilities, auto matches)
{
    Abilities found;
    std::ranges::copy_if(abilities, std::back_inserter(found), [&](const Ptr<AbilityBase>& a) { return matches(*a); });
    return found;
}

// `self` is recognised by its address, not by its kind, so a second ability of the same kind still
// counts. With null, every running match counts.
int CountOthers(const Abilities& abilities, const AbilityBase* self, auto matches)
{
    return static_cast<int>(std::ranges::count_if(
        abilities, [&](const Ptr<AbilityBase>& a) { return a.Get() != self && a->IsActive() && matches(*a); }));
}

}

void CharacterAbilities::AbilitiesUpdate_Revamp(CharacterDetails& character, int playerNum)
{
    // A loop by index, since an ability that begins may add others to the list.
    for (size_t i = 0; i < character.m_MyCharAbilities.size(); ++i) {
        // The handle is copied, not referenced, because the list may move its elements when an
        // ability adds another during its update. An ability added this way is reached by the same
        // loop and gets its first update in this step.
        const Ptr<AbilityBase> ability = character.m_MyCharAbilities[i];
        // The value is refreshed before DoFixedUpdate, so that the ability works with the state of
        // this step. Abilities of signature moves are left out, and so are those in the other list
        // and the stun and taunt below.
        if (!ability->m_IsSigMoveAbility && ability->IsActive()) UpdatePowerValue(*ability, playerNum);
        ability->DoFixedUpdate();
    }
    for (size_t i = 0; i < character.m_MyCharAdvAbilities.size(); ++i)
        character.m_MyCharAdvAbilities[i]->DoFixedUpdate();
    // These two are kept outside both lists, so they would stand still without their own update.
    // Either may be null if none could be made.
    for (const Ptr<AbilityBase>& ability : {character.m_StunAbility, character.m_TauntAbility})
        if (ability) ability->DoFixedUpdate();
}

// --- By kind

Abilities CharacterAbilities::GetAbilitiesByKey_Revamp(const CharacterDetails& character, eCharacterAbility key)
{
    // The character's own stun or taunt is the whole answer, running or not. If it is missing, the
    // search goes on in the list.
    if (key == eCharacterAbility::STUN_LOW_HEALTH && character.m_StunAbility) return {character.m_StunAbility};
    if (key == eCharacterAbility::ENERGY_GAIN_TAUNT && character.m_TauntAbility) return {character.m_TauntAbility};
    return Where(character.m_MyCharAbilities,
                 [&](const AbilityBase& a) { return !a.m_IsSigMoveAbility && a.m_eAbility == key; });
}

Abilities CharacterAbilities::GetActiveAbilitiesByKey_Revamp(const CharacterDetails& character, eCharacterAbility key)
{
    // The same conditions serve both lists and the stun, so the three can't drift apart.
    const auto runs = [&](const AbilityBase& a) {
        return !a.m_IsSigMoveAbility && a.m_eAbility == key && a.IsActive();
    };
    // A taunt that isn't running doesn't end the search; the lists may still hold a running
    // ability of that kind.
    if (key == eCharacterAbility::ENERGY_GAIN_TAUNT && character.m_TauntAbility && character.m_TauntAbility->IsActive())
        return {character.m_TauntAbility};
    // The stun differs from the taunt: if it exists, it alone decides. The result is empty while
    // it isn't running, and the lists aren't searched.
    if (key == eCharacterAbility::STUN_LOW_HEALTH && character.m_StunAbility)
        return Where({character.m_StunAbility}, runs);
    Abilities found = Where(character.m_MyCharAbilities, runs);
    std::ranges::copy(Where(character.m_MyCharAdvAbilities, runs), std::back_inserter(found));
    return found;
}

bool CharacterAbilities::GetAbilityActive(const CharacterDetails& character, eCharacterAbility key)
{
    // This looks at the main list alone. A running advance ability, or the separate stun or taunt,
    // is found by GetActiveAbilitiesByKey_Revamp but gives false here.
    return std::ranges::any_of(character.m_MyCharAbilities, [&](const Ptr<AbilityBase>& a) {
        return !a->m_IsSigMoveAbility && a->m_eAbility == key && a->IsActive();
    });
}

// --- By category

bool CharacterAbilities::IsReversalBlockDisabledInTraining(eAbilityCategoryType category)
{
    // The categories are tested as a range, so one that prevents reversals must stand between
    // these two in the enumeration to be covered.
    return GameManager::Mode() == eGameMode::TRAINING && category >= eAbilityCategoryType::NO_REVERSE_ALL &&
           category <= eAbilityCategoryType::NO_REVERSE_SIGNATURE;
}

void CharacterAbilities::GetAbilitiesByCategory_Revamp(const CharacterDetails& character, eAbilityCategoryType category,
                                                       Abilities& results, bool skipPaused)
{
    // Clearing comes before the training check, so that a caller who reuses the list doesn't see
    // the results of an earlier call.
    results.clear();
    if (IsReversalBlockDisabledInTraining(category)) return;
    const auto add = [&](AbilityBase& ability) { results.push_back(&ability); };
    // ForEachRunning takes the opposite flag, whether paused abilities are included, hence the
    // negation.
    ForEachRunning(character, category, add, !skipPaused);
}

bool CharacterAbilities::HasRunningAbility(const CharacterDetails& character, eAbilityCategoryType category)
{
    return !IsReversalBlockDisabledInTraining(category) && HasRunning(character, category);
}

Ptr<AbilityBase> CharacterAbilities::GetRunningAbilityByCategory(const CharacterDetails& character,
                                                                 eAbilityCategoryType category)
{
    // The main list is searched first, so its abilities win over advance abilities of the same
    // category. Training isn't considered: in that mode this can return an ability for which
    // HasRunningAbility says false.
    for (const Abilities* abilities : {&character.m_MyCharAbilities, &character.m_MyCharAdvAbilities})
        for (const Ptr<AbilityBase>& ability : *abilities)
            if (ability->m_eAbilityType == category && ability->IsActive()) return ability;
    return nullptr;
}

// --- Abilities by their origin

Abilities CharacterAbilities::GetAllAbilities(const CharacterDetails& character)
{
    // The main list comes first, then the advance abilities. The stun and the taunt are in neither
    // list and so are missing here.
    Abilities all = character.m_MyCharAbilities;
    std::ranges::copy(character.m_MyCharAdvAbilities, std::back_inserter(all));
    return all;
}

Abilities CharacterAbilities::GetAbilitiesByKeyList(const CharacterDetails& character,
                                                    std::span<const eCharacterAbility> keys)
{
    // Unlike the search by a single kind, this includes abilities of signature moves and advance
    // abilities, running or not.
    return Where(GetAllAbilities(character), [&](const AbilityBase& a) { return Contains(keys, a.m_eAbility); });
}

Abilities CharacterAbilities::GetDynamicAbilities_Revamp(const CharacterDetails& character)
{
    return Where(character.m_MyCharAbilities, [](const AbilityBase& a) { return a.m_isDynamicAbility; });
}
Abilities CharacterAbilities::GetManagerAbilities_Revamp(const CharacterDetails& character)
{
    return Where(character.m_MyCharAbilities, [](const AbilityBase& a) { return a.m_isManagerAbility; });
}
Abilities CharacterAbilities::GetSharedAbilities_Revamp(const CharacterDetails& character)
{
    // Shared abilities have no mark of their own; they are what remains when the other origins are
    // ruled out. A new origin needs its own condition here, or its abilities pass as shared ones.
    return Where(character.m_MyCharAbilities, [](const AbilityBase& a) {
        return !a.m_IsSigMoveAbility && !a.isPowerAbility && !a.m_IsDefaultPassiveAbility && !a.m_isDynamicAbility &&
               !a.m_isManagerAbility && !a.isStolenAbility;
    });
}
Abilities CharacterAbilities::GetSigMoveAbilites_Revamp(const CharacterDetails& character)
{
    return Where(character.m_MyCharAbilities, [](const AbilityBase& a) { return a.m_IsSigMoveAbility; });
}

static Ptr<AbilityBase> First(const Abilities& abilities, auto matches)
{
    // The first match in list order is returned, or null if there is none.
    const auto found = std::ranges::find_if(abilities, [&](const Ptr<AbilityBase>& a) { return matches(*a); });
    return found == abilities.end() ? nullptr : *found;
}

Ptr<AbilityBase> CharacterAbilities::GetDefaultPowerAbility_Revamp(const CharacterDetails& character)
{
    return First(character.m_MyCharAbilities, [](const AbilityBase& a) { return a.isPowerAbility; });
}
Ptr<AbilityBase> CharacterAbilities::GetDefaultPassiveAbility_Revamp(const CharacterDetails& character)
{
    // Without a default passive ability in the main list, the first advance ability with a passive
    // trigger takes its place. The result can still be null.
    const Ptr<AbilityBase> own =
        First(character.m_MyCharAbilities, [](const AbilityBase& a) { return a.m_IsDefaultPassiveAbility; });
    return own ? own : First(character.m_MyCharAdvAbilities, [](const AbilityBase& a) {
        return a.m_eTriggerType == eAbilityTriggerType::PASSIVE;
    });
}

// --- Numbers of running abilities

int CharacterAbilities::getNumActiveAbilities(const CharacterDetails& character, const AbilityBase* without)
{
    // Abilities of signature moves count here as well, but advance abilities, the stun and the
    // taunt don't. The two counts below follow the same rule.
    return CountOthers(character.m_MyCharAbilities, without, [](const AbilityBase&) { return true; });
}
int CharacterAbilities::getNumActiveBuffAbilities(const CharacterDetails& character, const AbilityBase* without)
{
    return CountOthers(character.m_MyCharAbilities, without, [](const AbilityBase& a) { return a.GetIsBuff(); });
}
int CharacterAbilities::getNumActiveDeBuffAbilities(const CharacterDetails& character, const AbilityBase* without)
{
    return CountOthers(character.m_MyCharAbilities, without, [](const AbilityBase& a) { return a.GetIsDeBuff(); });
}
