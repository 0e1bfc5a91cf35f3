// How abilities change pins: how early they are possible, who can't be pinned, and who gets out at the last moment.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;

/// Whether the current match has last chances; if not, abilities can't give any.
bool HasLastChances() { return FightBase::HasLastChances(GameManager::CurrentFight()); }

}

bool ControlsScript::isPinChanceActive() const
{
    const AbilityBase* ability = FindRunning(*m_CharacterDetailsRef, Category::PIN_CHANCE);
    return ability && HasLastChances() && static_cast<float>(Det::Rng().Range(0, 100)) < std::trunc(ability->Param1());
}

void ControlsScript::SetPinAbilityVariables(eAbilityCategoryType category)
{
    if (!HasRunning(*m_CharacterDetailsRef, category)) return;
    PinChances& theirs = opControlsScript->pins;
    const float pinHealth = GameVariables::Instance().GameplayVariables.PIN_HEALTH_QTE;
    if (category == Category::PIN_NO_LAST_CHANCE)
        theirs.lastChanceNum > 0 ? --theirs.lastChanceNum : theirs.lastChanceConsumed = true;
    if (category == Category::PIN_2_LAST_CHANCE && HasLastChances()) pins.AddLastChance();
    if (category == Category::PIN_EARLY && pinHealth > 0.0f) {
        pins.isEarlyPinActive = true;
        pins.pinAdjustMultiplier = GameVariables::Instance().AbilityVariables.ABILITY_PIN_EARLY_THRESHOLD / pinHealth;
    }
    if (category == Category::NO_PIN) theirs.pinAdjustMultiplier = 0.0f;
}

void ControlsScript::ResetPinAbilityVariables(eAbilityCategoryType category)
{
    if (!HasRunning(*m_CharacterDetailsRef, category)) return;
    PinChances& theirs = opControlsScript->pins;
    if (category == Category::PIN_NO_LAST_CHANCE && !theirs.lastChanceConsumed && HasLastChances())
        theirs.AddLastChance();
    if (category == Category::PIN_2_LAST_CHANCE) pins.lastChanceNum = std::max(pins.lastChanceNum - 1, 0);
    if (category == Category::PIN_EARLY) {
        pins.isEarlyPinActive = false;
        pins.pinAdjustMultiplier = 1.0f;
    }
    if (category == Category::NO_PIN) theirs.pinAdjustMultiplier = 1.0f;
}
