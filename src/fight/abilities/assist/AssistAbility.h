// An effect of a partner's card, used from outside the ring: it hits the opponents, shields the team or heals it. Each
// fight has its own copies, so that a running effect is saved and rewound with the fight.
#pragma once

#include "engine/base/NamedEnum.h"

class Fields;

struct AssistAbility
{
    NAMED_MEMBER_ENUM(eCategory, None, DirectHit, Defense, Heal, Buff, Debuff, Cleanse, Dispell, Unique, Max)
    // What the effect does. Only SingleAttack, ShieldToe2ToeAttack and OneTimeHeal have an effect so far.
    NAMED_MEMBER_ENUM(eSubType, None, SingleAttack, MultipleAttack, ShieldToe2ToeAttack, ShieldNormalAttack,
                      ShieldHeavyAttack, ShieldChargeAttack, ShieldSP1Attack, ShieldSP2Attack, ShieldSigAttack,
                      ShieldReverse, ShieldDebuff, ShieldSubmission, OneTimeHeal, HealOverTime, OverHeal, Max)

    eCategory m_Category = eCategory::None;
    eSubType m_SubType = eSubType::None;
    float m_ImpactPerc = -1.0f;    // strength of the effect in percent of the whole value; used if it is more than 0
    float m_ImpactValue = -1.0f;   // strength of the effect as a fixed amount, used if there is no percentage
    float m_ImpactDuration = 0.0f; // seconds over which the effect is spread; 0: at once

    bool IsActivated = false;
    float StartTime = 0.0f; // when the effect has begun, by the fight's clock

    bool IsValid() const;
    bool IsTimeBased() const { return m_ImpactDuration > 0.0f; }
    /// Returns the seconds until the effect ends; 0 if it doesn't run, or acts at once.
    float TimeRemaining() const;
    /// How much the effect changes a value whose full amount is `whole`; if the effect has a duration, the change per
    /// second.
    float ImpactOn(float whole) const;

    void Describe(Fields& f);
};
