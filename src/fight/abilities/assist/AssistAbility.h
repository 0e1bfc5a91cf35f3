// What a partner's card does for his team from outside the ring: he hits the opponents, shields his team, or heals it.
// Each fight has copies, so that what runs is saved and rewound with it.
#pragma once

#include "engine/base/NamedEnum.h"

class Fields;

struct AssistAbility
{
    NAMED_MEMBER_ENUM(eCategory, None, DirectHit, Defense, Heal, Buff, Debuff, Cleanse, Dispell, Unique, Max)
    // Only SingleAttack, ShieldToe2ToeAttack and OneTimeHeal do something so far.
    NAMED_MEMBER_ENUM(eSubType, None, SingleAttack, MultipleAttack, ShieldToe2ToeAttack, ShieldNormalAttack,
                      ShieldHeavyAttack, ShieldChargeAttack, ShieldSP1Attack, ShieldSP2Attack, ShieldSigAttack,
                      ShieldReverse, ShieldDebuff, ShieldSubmission, OneTimeHeal, HealOverTime, OverHeal, Max)

    eCategory m_Category = eCategory::None;
    eSubType m_SubType = eSubType::None;
    float m_ImpactPerc = -1.0f;    // counts where it is more than 0
    float m_ImpactValue = -1.0f;   // in its place
    float m_ImpactDuration = 0.0f; // seconds over which it works; 0: at once

    bool IsActivated = false;
    float StartTime = 0.0f; // of the fight's clock

    bool IsValid() const;
    bool IsTimeBased() const { return m_ImpactDuration > 0.0f; }
    /// 0 where it doesn't run, or works at once.
    float TimeRemaining() const;
    /// Of something that is so large; with a duration, in a second.
    float ImpactOn(float whole) const;

    void Describe(Fields& f);
};
