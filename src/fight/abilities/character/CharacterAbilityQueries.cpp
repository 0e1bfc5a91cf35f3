// A character's abilities in each step of a fight, and the questions that the fight asks of them.
#include "engine/base/Contains.h"
#include "fight/abilities/AbilityBase.h"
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

/// What an ability that grows is fed with: of its owner, or of the other one.
void FeedPower(AbilityBase& ability, int owner)
{
    using enum eAbilityPowerTriggerType;
    const eAbilityPowerTriggerType type = ability.m_eAbilityPowerTriggerType;
    if (type < HEALTH_HIGH || type > oppDEBUFFS_ACTIVE) return;
    // The kinds come in pairs, the opponent's behind the owner's.
    const bool isOpponents = (static_cast<int>(type) - static_cast<int>(HEALTH_HIGH)) % 2 == 1;
    const int whose = isOpponents ? 3 - owner : owner;
    if (type >= ENERGY_HIGH && type <= oppENERGY_LOW) {
        const LevelManager& level = *KRN::MyLevelManager;
        const EnergySystem& energy = whose == 1 ? *level.m_playerEnergySystem : *level.m_opponentEnergySystem;
        return ability.updatePowerEnergy(energy.m_energy, energy.m_maxEnergy);
    }
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    const ControlsScript& fighter = *KRN::GetControlsScript(whose);
    const CharacterDetails& character = *fighter.m_CharacterDetailsRef;
    if (type <= oppHEALTH_LOW) {
        if (KRN::p1ControlsScript->m_healthManager && KRN::p2ControlsScript->m_healthManager)
            ability.updatePowerHealth(fighter.m_healthManager->FactorHealth());
    } else if (type <= oppCOMBO_LOW) {
        ability.updatePowerCombo(fighter.comboCount);
    } else if (type <= oppABILITIES_ACTIVE) {
        ability.updatePowerAbilityCount(character.getNumActiveAbilities(&ability));
    } else if (type <= oppBUFFS_ACTIVE) {
        ability.updatePowerAbilityCount(character.getNumActiveBuffAbilities(&ability));
    } else {
        ability.updatePowerAbilityCount(character.getNumActiveDeBuffAbilities(&ability));
    }
}

Abilities Where(const Abilities& abilities, auto matches)
{
    Abilities found;
    std::ranges::copy_if(abilities, std::back_inserter(found), [&](const Ptr<AbilityBase>& a) { return matches(*a); });
    return found;
}

int CountOthers(const Abilities& abilities, const AbilityBase* self, auto matches)
{
    return static_cast<int>(std::ranges::count_if(
        abilities, [&](const Ptr<AbilityBase>& a) { return a.Get() != self && a->IsActive() && matches(*a); }));
}

}

void CharacterDetails::AbilitiesUpdate_Revamp(int playerNum)
{
    // By index: an ability that begins may add others.
    for (size_t i = 0; i < m_MyCharAbilities.size(); ++i) {
        const Ptr<AbilityBase> ability = m_MyCharAbilities[i];
        if (!ability->m_IsSigMoveAbility && ability->IsActive()) FeedPower(*ability, playerNum);
        ability->DoFixedUpdate();
    }
    for (size_t i = 0; i < m_MyCharAdvAbilities.size(); ++i) m_MyCharAdvAbilities[i]->DoFixedUpdate();
    for (const Ptr<AbilityBase>& ability : {m_SpecialAbility, m_StunAbility, m_TauntAbility})
        if (ability) ability->DoFixedUpdate();
}

// --- By kind

Abilities CharacterDetails::GetAbilitiesByKey_Revamp(eCharacterAbility key) const
{
    if (key == eCharacterAbility::STUN_LOW_HEALTH && m_StunAbility) return {m_StunAbility};
    if (key == eCharacterAbility::ENERGY_GAIN_TAUNT && m_TauntAbility) return {m_TauntAbility};
    return Where(m_MyCharAbilities, [&](const AbilityBase& a) { return !a.m_IsSigMoveAbility && a.m_eAbility == key; });
}

Abilities CharacterDetails::GetActiveAbilitiesByKey_Revamp(eCharacterAbility key) const
{
    const auto runs = [&](const AbilityBase& a) {
        return !a.m_IsSigMoveAbility && a.m_eAbility == key && a.IsActive();
    };
    if (key == eCharacterAbility::ENERGY_GAIN_TAUNT && m_TauntAbility && m_TauntAbility->IsActive())
        return {m_TauntAbility};
    if (key == eCharacterAbility::STUN_LOW_HEALTH && m_StunAbility) return Where({m_StunAbility}, runs);
    Abilities found = Where(m_MyCharAbilities, runs);
    std::ranges::copy(Where(m_MyCharAdvAbilities, runs), std::back_inserter(found));
    return found;
}

bool CharacterDetails::GetAbilityActive(eCharacterAbility key) const
{
    return std::ranges::any_of(m_MyCharAbilities, [&](const Ptr<AbilityBase>& a) {
        return !a->m_IsSigMoveAbility && a->m_eAbility == key && a->IsActive();
    });
}

// --- By category

bool CharacterDetails::IsReversalBlockDisabledInTraining(eAbilityCategoryType category)
{
    return GameManager::Mode() == eGameMode::TRAINING && category >= eAbilityCategoryType::NO_REVERSE_ALL &&
           category <= eAbilityCategoryType::NO_REVERSE_SIGNATURE;
}

void CharacterDetails::GetAbilitiesByCategory_Revamp(eAbilityCategoryType category, Abilities& results,
                                                     bool skipPaused) const
{
    results.clear();
    if (IsReversalBlockDisabledInTraining(category)) return;
    for (const Abilities* abilities : {&m_MyCharAbilities, &m_MyCharAdvAbilities})
        for (const Ptr<AbilityBase>& ability : *abilities)
            if (ability->m_eAbilityType == category && ability->IsActive() && !(skipPaused && ability->IsPaused()))
                results.push_back(ability);
}

bool CharacterDetails::HasRunningAbility(eAbilityCategoryType category) const
{
    if (IsReversalBlockDisabledInTraining(category)) return false;
    const auto runs = [&](const Ptr<AbilityBase>& a) {
        return a->m_eAbilityType == category && a->IsActive() && !a->IsPaused();
    };
    return std::ranges::any_of(m_MyCharAbilities, runs) || std::ranges::any_of(m_MyCharAdvAbilities, runs);
}

Ptr<AbilityBase> CharacterDetails::GetRunningAbilityByCategory(eAbilityCategoryType category) const
{
    for (const Abilities* abilities : {&m_MyCharAbilities, &m_MyCharAdvAbilities})
        for (const Ptr<AbilityBase>& ability : *abilities)
            if (ability->m_eAbilityType == category && ability->IsActive()) return ability;
    return nullptr;
}

// --- By where they come from

Abilities CharacterDetails::GetAllAbilities() const
{
    Abilities all = m_MyCharAbilities;
    std::ranges::copy(m_MyCharAdvAbilities, std::back_inserter(all));
    return all;
}

Abilities CharacterDetails::GetAbilitiesByKeyList(std::span<const eCharacterAbility> keys) const
{
    return Where(GetAllAbilities(), [&](const AbilityBase& a) { return Contains(keys, a.m_eAbility); });
}

Abilities CharacterDetails::GetDynamicAbilities_Revamp() const
{
    return Where(m_MyCharAbilities, [](const AbilityBase& a) { return a.m_isDynamicAbility; });
}
Abilities CharacterDetails::GetManagerAbilities_Revamp() const
{
    return Where(m_MyCharAbilities, [](const AbilityBase& a) { return a.m_isManagerAbility; });
}
Abilities CharacterDetails::GetSharedAbilities_Revamp() const
{
    return Where(m_MyCharAbilities, [](const AbilityBase& a) {
        return !a.m_IsSigMoveAbility && !a.isPowerAbility && !a.m_IsDefaultPassiveAbility && !a.m_isDynamicAbility &&
               !a.m_isManagerAbility && !a.isStolenAbility;
    });
}
Abilities CharacterDetails::GetSigMoveAbilites_Revamp() const
{
    return Where(m_MyCharAbilities, [](const AbilityBase& a) { return a.m_IsSigMoveAbility; });
}

static Ptr<AbilityBase> First(const Abilities& abilities, auto matches)
{
    const auto found = std::ranges::find_if(abilities, [&](const Ptr<AbilityBase>& a) { return matches(*a); });
    return found == abilities.end() ? nullptr : *found;
}

Ptr<AbilityBase> CharacterDetails::GetDefaultPowerAbility_Revamp() const
{
    return First(m_MyCharAbilities, [](const AbilityBase& a) { return a.isPowerAbility; });
}
Ptr<AbilityBase> CharacterDetails::GetDefaultPassiveAbility_Revamp() const
{
    const Ptr<AbilityBase> own =
        First(m_MyCharAbilities, [](const AbilityBase& a) { return a.m_IsDefaultPassiveAbility; });
    return own ? own : First(m_MyCharAdvAbilities, [](const AbilityBase& a) {
        return a.m_eTriggerType == eAbilityTriggerType::PASSIVE;
    });
}

// --- How many run, without one of them

int CharacterDetails::getNumActiveAbilities(const AbilityBase* without) const
{
    return CountOthers(m_MyCharAbilities, without, [](const AbilityBase&) { return true; });
}
int CharacterDetails::getNumActiveBuffAbilities(const AbilityBase* without) const
{
    return CountOthers(m_MyCharAbilities, without, [](const AbilityBase& a) { return a.GetIsBuff(); });
}
int CharacterDetails::getNumActiveDeBuffAbilities(const AbilityBase* without) const
{
    return CountOthers(m_MyCharAbilities, without, [](const AbilityBase& a) { return a.GetIsDeBuff(); });
}
