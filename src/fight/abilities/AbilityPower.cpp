// Power abilities, which grow and shrink with a value of the fight: health, energy, combos, other abilities.
#include "engine/base/Contains.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/events/AbilityEvents.h"

#include <algorithm>
#include <cmath>

namespace {

using Power = eAbilityPowerTriggerType;

/// Rounds to the nearest whole number; halves to the even one.
int Nearest(float value) { return static_cast<int>(std::nearbyint(value)); }

/// Sets the strength of a power ability: kinds in `high` grow with `part` (0 to 1), kinds in `low` shrink with it.
void SetStrengthByPart(AbilityBase& ability, float part, std::initializer_list<Power> high,
                       std::initializer_list<Power> low)
{
    const float most = static_cast<float>(ability.powerCountMax);
    const float there = std::clamp(part, 0.0f, 1.0f);
    if (IsOneOf(ability.m_eAbilityPowerTriggerType, high))
        ability.SetPowerCount(Nearest(std::lerp(1.0f, most, there)));
    else if (IsOneOf(ability.m_eAbilityPowerTriggerType, low))
        ability.SetPowerCount(Nearest(std::lerp(most, 1.0f, there)));
}

float PartOf(float count, int most) { return most > 0 ? count / static_cast<float>(most) : 0.0f; }

}

void AbilityBase::SetPowerCount(int count)
{
    if (powerCount == count) return;
    powerCount = count;
    AbilityEvents::OnAbilityPowerEvent(m_PlayerNum, this, count);
}

void AbilityBase::updatePowerHealth(float healthPart)
{
    SetStrengthByPart(*this, healthPart, {Power::HEALTH_HIGH, Power::oppHEALTH_HIGH},
                      {Power::HEALTH_LOW, Power::oppHEALTH_LOW});
}

void AbilityBase::updatePowerEnergy(float energy, float maxEnergy)
{
    SetStrengthByPart(*this, maxEnergy > 0.0f ? energy / maxEnergy : 0.0f, {Power::ENERGY_HIGH, Power::oppENERGY_HIGH},
                      {Power::ENERGY_LOW, Power::oppENERGY_LOW});
}

void AbilityBase::updatePowerCombo(float combo)
{
    SetStrengthByPart(*this, PartOf(combo, powerCountMax), {Power::COMBO_HIGH, Power::oppCOMBO_HIGH},
                      {Power::COMBO_LOW, Power::oppCOMBO_LOW});
}

void AbilityBase::updatePowerAbilityCount(int abilities)
{
    SetStrengthByPart(*this, PartOf(static_cast<float>(abilities), powerCountMax),
                      {Power::ABILITIES_ACTIVE, Power::oppABILITIES_ACTIVE, Power::BUFFS_ACTIVE, Power::oppBUFFS_ACTIVE,
                       Power::DEBUFFS_ACTIVE, Power::oppDEBUFFS_ACTIVE},
                      {});
}

void AbilityBase::updatePowerFights(int index)
{
    SetStrengthByPart(*this, PartOf(static_cast<float>(index), powerCountMax),
                      {Power::FIGHT_NUMBER_HIGH, Power::FIGHT_NUMBER_STORY_HIGH, Power::FIGHT_NUMBER_EVENT_HIGH,
                       Power::FIGHT_NUMBER_ALLIANCE_HIGH},
                      {Power::FIGHT_NUMBER_LOW, Power::FIGHT_NUMBER_STORY_LOW, Power::FIGHT_NUMBER_EVENT_LOW,
                       Power::FIGHT_NUMBER_ALLIANCE_LOW});
}

void AbilityBase::updatePowerDifficultyIndex(int index)
{
    // The easiest difficulty has the index 0, but counts as 1. Some abilities become stronger with harder difficulties,
    // others (LOW) with easier ones: at the hardest difficulty, the latter have no effect.
    const int reached = std::clamp(index + 1, 0, powerCountMax);
    if (IsOneOf(m_eAbilityPowerTriggerType,
                {Power::EPISODE_DIFFICULTY_HIGH, Power::EPISODE_DIFFICULTY_STORY_HIGH,
                 Power::EPISODE_DIFFICULTY_EVENT_HIGH, Power::EPISODE_DIFFICULTY_ALLIANCE_HIGH}))
        SetPowerCount(reached);
    else if (IsOneOf(m_eAbilityPowerTriggerType,
                     {Power::EPISODE_DIFFICULTY_LOW, Power::EPISODE_DIFFICULTY_STORY_LOW,
                      Power::EPISODE_DIFFICULTY_EVENT_LOW, Power::EPISODE_DIFFICULTY_ALLIANCE_LOW}))
        SetPowerCount(powerCountMax - reached);
}

void AbilityBase::updatePowerTrigger() { SetPowerCount(std::min(PowerCount() + 1, powerCountMax)); }
