// A fighter's health and all that changes it. Sits on the fighter's root object.
#pragma once

#include "engine/base/Heap.h"
#include "engine/scene/Component.h"

class ControlsScript;
class Hit;
class MoveInfo;

// At rest: everything that raises or lowers damage, and healing.
class HealthManager : public Component
{
public:
    float m_CurrentHealth = 0.0f;
    float m_FullHealth = 0.0f;
    float m_TotalDamage = 0.0f;      // of the last hit
    float m_DamageInFight = 0.0f;    // of all
    float m_QTEDamageBarMult = 1.0f; // of what the next special does
    bool m_isCriticalDmg = false;    // the last hit
    int TagTeamIndex = 0;

    void SetCharacterControllers(ControlsScript& own);
    void InitHealth(int tagTeamIndex);
    void SetTagTeamIndex(int index) { TagTeamIndex = index; }
    float FactorHealth() const { return m_FullHealth > 0.0f ? m_CurrentHealth / m_FullHealth : 0.0f; }
    /// Leaves no damage.
    void DamageMe(float& damage, Ptr<MoveInfo> attack, Ptr<Hit> hit, bool isBlocking, bool isCriticalValid,
                  bool isForced, bool isDrain);
    void ApplyDirectDamage(float amount, bool isDrain, bool isCriticalValid, bool showDamage, float delay = 0.0f);
    void ProcessPoison() {}

    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick() {}
    void Describe(Fields& f) override;

private:
    Ref<ControlsScript> m_myControlScript;
};
