// A fighter's health, and what becomes of a hit before it lowers that. Sits on the fighter's root object; a team's
// member keeps his while he is outside.
#pragma once

#include "engine/base/Heap.h"
#include "engine/scene/Component.h"

class Card;
class CharacterDetails;
class ControlsScript;
class Hit;
class MoveInfo;

// At rest: what abilities and talents do, healing over time, the quests that count damage, the lock of trainings.
class HealthManager : public Component
{
public:
    float m_CurrentHealth = 0.0f;
    float m_FullHealth = 0.0f;
    float m_charBlockPercent = 0.0f; // what a block takes off a hit
    float m_QTEDamageBarMult = 1.0f; // of the damage bar's result
    float m_ftueMultiplier = 1.0f;   // of a tutorial
    int TagTeamIndex = 0;

    // The last hit taken
    float m_TotalDamage = 0.0f;
    float critDamageDone = 0.0f;       // of it, because it was critical
    float blockDamagePrevented = 0.0f; // what a block took off
    bool m_isCriticalDmg = false;

    // All since the round began
    float m_DamageInFight = 0.0f;
    float m_totalCritDamage = 0.0f;
    int m_totalNoOfCrits = 0;

    void SetCharacterControllers(ControlsScript& own);
    void InitHealth(int tagTeamIndex);
    void SetTagTeamIndex(int index) { TagTeamIndex = index; }
    float FactorHealth() const { return m_FullHealth > 0.0f ? m_CurrentHealth / m_FullHealth : 0.0f; }

    /// From a move's damage to that of its card in this attacker's hands. What it counted as stays in m_TotalDamage;
    /// the damage itself is used up. A forced one counts as it is. False without a move.
    bool DamageMe(float& damage, Ptr<MoveInfo> attack, Ptr<Hit> hit, bool isBlocking, bool isCriticalValid,
                  bool isForced, bool isDrain);
    /// Just so much; less than nothing heals.
    void ApplyDirectDamage(float amount, bool isDrain, bool isCriticalValid, bool showDamage);
    void ProcessPoison() {}

    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick() {}
    void Describe(Fields& f) override;

private:
    const ControlsScript& Attacker() const;
    Ptr<Card> AttackingCard() const;
    void ScaleByCard(bool isFixed, bool isHold);
    void Block();
    void TryCritical();
    void NoteBigDamage() const;
    void LowerHealth();
    void Show(bool withNumber) const;

    Ref<ControlsScript> m_myControlScript;
};
