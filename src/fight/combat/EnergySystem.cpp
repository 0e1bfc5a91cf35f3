#include "fight/combat/EnergySystem.h"

#include "core/balancing/GameVariables.h"
#include "determinism/services/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/FightBase.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityTriggerType.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float almostFull = 0.85f; // from there on, being hit gives nothing

const GAMEPLAY_VARIABLES& Variables() { return GameVariables::Instance().GameplayVariables; }

/// How far the value is on the way, from 0 to 1.
float PartOfWay(float value, float from, float to)
{
    return from == to ? 0.0f : std::clamp((value - from) / (to - from), 0.0f, 1.0f);
}

bool HasSupers(eRarity rarity)
{
    return rarity == eRarity::STAR_4 || rarity == eRarity::STAR_5 || rarity == eRarity::STAR_6 ||
           rarity == eRarity::STAR_7;
}

}

const ControlsScript* EnergySystem::Fighter() const
{
    const ControlsScript* fighter = KRN::GetControlsScript(m_isPlayer ? 1 : 2);
    return fighter && fighter->opControlsScript ? fighter : nullptr;
}

void EnergySystem::SetCharEnergyVariables(float classBonus)
{
    const GAMEPLAY_VARIABLES& v = Variables();
    const auto between = [part = std::clamp(classBonus, 0.0f, 1.0f)](float min, float max) {
        return std::lerp(min, max, part);
    };
    m_energyOnMiss = between(v.energyOnMissMin, v.energyOnMissMax);
    m_energyLossOnBlock = between(v.energyLossOnBlockMin, v.energyLossOnBlockMax);
    m_energyGainOnBlock = between(v.energyGainOnBlockMin, v.energyGainOnBlockMax);
    m_energyOnHit = between(v.energyOnHitMin, v.energyOnHitMax);
    m_energyGotHit = between(v.energyGotHitMin, v.energyGotHitMax);
    m_energyOnDodge = v.energyOnDodge;
}

void EnergySystem::AssignEnergySystemMax()
{
    const FightBase* fight = GameManager::CurrentFight();
    const ControlsScript* fighter = Fighter();
    if (fight && fight->m_matchType == eMatchType::SUBMISSION)
        m_maxEnergy = Variables().m_MaxEnergySubmission;
    else
        m_maxEnergy = fighter && HasSupers(fighter->m_CharacterDetailsRef->m_characterRarity)
                          ? Variables().m_MaxEnergySuper
                          : Variables().m_MaxEnergy;
}

float EnergySystem::RatingFactor() const
{
    const GAMEPLAY_VARIABLES& v = Variables();
    const float mine = Fighter()->m_CharacterDetailsRef->m_CharRatingClassBonus;
    const float theirs = Fighter()->opControlsScript->m_CharacterDetailsRef->m_CharRatingClassBonus;
    const float lead = mine > 0.0f ? (mine - theirs) / mine : 0.0f;
    if (lead <= v.energyRatingDecreaseMin)
        return std::lerp(1.0f, v.energyRatingDecreaseAmt,
                         PartOfWay(lead, v.energyRatingDecreaseMin, v.energyRatingDecreaseMax));
    return lead < v.energyRatingGainMin
               ? 1.0f
               : std::lerp(1.0f, v.energyRatingGainAmt, PartOfWay(lead, v.energyRatingGainMin, v.energyRatingGainMax));
}

void EnergySystem::Change(float value)
{
    const ControlsScript* fighter = Fighter();
    if (!fighter) return;
    const float factor = m_ftueMultiplier * fighter->m_CharacterDetailsRef->m_enhanceEnergy;
    m_energy = std::clamp(m_energy + value * factor * (value > 0.0f ? RatingFactor() : 1.0f), 0.0f, m_maxEnergy);
    if (m_energy < m_maxEnergy || std::exchange(m_IsFullEnergyTriggered, true)) return;

    const ControlsScript& opponent = *fighter->opControlsScript;
    for (eAbilityTriggerType trigger : {eAbilityTriggerType::FULL_ENERGY, eAbilityTriggerType::ALL})
        fighter->m_CharacterDetailsRef->CheckForAbilityTriggers(fighter->playerNum, trigger);
    for (eAbilityTriggerType trigger : {eAbilityTriggerType::FULL_ENERGY, eAbilityTriggerType::ALL})
        opponent.m_CharacterDetailsRef->CheckForAbilityTriggers(opponent.playerNum, trigger, true);
}

void EnergySystem::AddEnergyGotHit()
{
    if (m_energy + m_energyGotHit <= m_maxEnergy * almostFull) Change(m_energyGotHit);
}

void EnergySystem::ConsumeEnergy(float value)
{
    Change(-value);
    if (m_energy < m_maxEnergy) m_IsFullEnergyTriggered = false;
}

void EnergySystem::Fill(float seconds)
{
    const ControlsScript* fighter = Fighter();
    if (!Fight321Complete || !fighter || fighter->isInSpecialMoveFlow || !fighter->introPlayed) return;
    const HealthManager* theirs = fighter->opControlsScript->m_healthManager.Get();
    if (!theirs) return;
    const GAMEPLAY_VARIABLES& v = Variables();
    const bool isLastChance = theirs->m_CurrentHealth <= 0.0f;
    const float rate = m_isPlayer ? (isLastChance ? v.m_fillRatePlayerFinishHim : v.m_fillRatePlayer)
                                  : (isLastChance ? v.m_fillRateOppFinishHim : v.m_fillRateOpponent);
    Change(rate * seconds);
}

void EnergySystem::DeterminismFixedTick() { Fill(Time::FixedDelta()); }

void EnergySystem::OnFrame()
{
    if (!DeterminismMode::DrivesRenderTickers) Fill(Time::Delta());
}

void EnergySystem::Describe(Fields& f)
{
    MEMBERS(f, m_isPlayer, m_energy, m_maxEnergy, m_ftueMultiplier, Fight321Complete, m_IsFullEnergyTriggered,
            m_energyOnMiss, m_energyLossOnBlock, m_energyGainOnBlock, m_energyOnHit, m_energyGotHit, m_energyOnDodge);
}
