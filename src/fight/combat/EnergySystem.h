// The energy that one side saves up for its special moves.
#pragma once

#include "engine/scene/Component.h"

// At rest: gaining energy; the meter is full.
class EnergySystem : public Component
{
public:
    float m_energy = 10.0f;

    void SetCharEnergyVariables(float classBonus) {}
    void AssignEnergySystemMax() { m_energy = 10.0f; }
    void ConsumeEnergy(float value) { m_energy = m_energy > value ? m_energy - value : 0.0f; }
    void AddEnergyOnHit(float damage) {}
    void AddEnergyGotHit(float damage) {}
    void AddEnergyOnBlock() {}
    void ConsumeEnergyOnBlock() {}
    void ConsumeEnergyOnMiss() {}
    void AddEnergyOnDodge() {}

    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick() {}
    void Describe(Fields& f) override;
};
