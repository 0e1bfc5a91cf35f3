// The energy that one side saves up for its special moves, whoever of the team is in the ring: it fills by itself, and
// by what both do to each other.
#pragma once

#include "engine/scene/Component.h"

class ControlsScript;

// At rest: what abilities and talents give and take; the rates of event matches.
class EnergySystem : public Component
{
public:
    bool m_isPlayer = false; // of player 1's side
    float m_energy = 0.0f;
    float m_maxEnergy = 10.0f;
    float m_ftueMultiplier = 1.0f;        // of a tutorial
    bool Fight321Complete = false;        // nothing comes before the bell
    bool m_IsFullEnergyTriggered = false; // since it was spent last

    /// What the fighter gains by each thing, from his own bonus.
    void SetCharEnergyVariables(float classBonus);
    void AssignEnergySystemMax();

    void AddEnergyOnHit() { Change(m_energyOnHit); }
    void AddEnergyGotHit();
    void AddEnergyOnBlock() { Change(m_energyGainOnBlock); }
    void AddEnergyOnDodge() { Change(m_energyOnDodge); }
    void ConsumeEnergyOnBlock() { Change(-m_energyLossOnBlock); }
    void ConsumeEnergyOnMiss() { Change(-m_energyOnMiss); }
    void ConsumeEnergy(float value);
    void fillEnergy() { m_energy = m_maxEnergy; }

    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick();
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    const ControlsScript* Fighter() const;
    /// Fighters of a higher rating than the opponent's gain faster.
    float RatingFactor() const;
    void Change(float value);
    void Fill(float seconds);

    float m_energyOnMiss = 0.0f;
    float m_energyLossOnBlock = 0.0f;
    float m_energyGainOnBlock = 0.0f;
    float m_energyOnHit = 0.0f;
    float m_energyGotHit = 0.0f;
    float m_energyOnDodge = 0.0f;
};
