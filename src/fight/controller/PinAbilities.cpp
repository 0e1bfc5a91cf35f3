// What abilities change of pins: how early they may come, who can't be pinned, and who gets out at the last moment.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/events/HealthEvents.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;

constexpr int mostLastChances = 2;

void SetPinThreshold(ControlsScript& fighter, float factor)
{
    fighter.pinAdjustMultiplier = factor;
    HealthEvents::OnPinAdjustMultiplier(fighter.playerNum == 2, factor); // shown with those whom he pins
}

}

bool ControlsScript::getPinChance()
{
    const AbilityBase* ability = FindRunning(*m_CharacterDetailsRef, Category::PIN_CHANCE);
    return ability && static_cast<float>(Det::Rng().Range(0, 100)) < std::trunc(ability->Param1());
}

void ControlsScript::SetPinAbilityVariables(eAbilityCategoryType category)
{
    if (!HasRunning(*m_CharacterDetailsRef, category)) return;
    ControlsScript& opponent = *opControlsScript;
    const float pinHealth = GameVariables::Instance().GameplayVariables.PIN_HEALTH_QTE;
    if (category == Category::PIN_NO_LAST_CHANCE)
        opponent.lastChanceNum > 0 ? --opponent.lastChanceNum : opponent.lastChanceConsumed = true;
    if (category == Category::PIN_2_LAST_CHANCE) lastChanceNum = std::min(lastChanceNum + 1, mostLastChances);
    if (category == Category::PIN_EARLY && pinHealth > 0.0f) {
        isEarlyPinActive = true;
        SetPinThreshold(*this, GameVariables::Instance().AbilityVariables.ABILITY_PIN_EARLY_THRESHOLD / pinHealth);
    }
    if (category == Category::NO_PIN) SetPinThreshold(opponent, 0.0f);
}

void ControlsScript::ResetPinAbilityVariables(eAbilityCategoryType category)
{
    if (!HasRunning(*m_CharacterDetailsRef, category)) return;
    ControlsScript& opponent = *opControlsScript;
    if (category == Category::PIN_NO_LAST_CHANCE && !opponent.lastChanceConsumed)
        opponent.lastChanceNum = std::min(opponent.lastChanceNum + 1, mostLastChances);
    if (category == Category::PIN_2_LAST_CHANCE) lastChanceNum = std::max(lastChanceNum - 1, 0);
    if (category == Category::PIN_EARLY) {
        isEarlyPinActive = false;
        SetPinThreshold(*this, 1.0f);
    }
    if (category == Category::NO_PIN) SetPinThreshold(opponent, 1.0f);
}
