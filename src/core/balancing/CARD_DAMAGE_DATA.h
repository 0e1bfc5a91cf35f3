// Factors for the damage of a hit, by the kind of card.
#pragma once

class Fields;

// Defaults reach from 0.2, as for a tap, to 5.0 for DAMAGE_SP_SUPER.
struct CARD_DAMAGE_DATA
{
    float m_DamageIncPerReversal = 0.25f;
    float DAMAGE_TAP = 0.2f;
    float DAMAGE_SWIPE = 0.3f;
    float DAMAGE_CHARGE = 0.3f;
    float DAMAGE_SP_CHARGE = 1.5f;
    float DAMAGE_SP_SHARED = 1.75f;
    float DAMAGE_SP_SIGNATURE = 3.0f;
    float DAMAGE_SP_SUPER = 5.0f;
    float DAMAGE_SP_INIT = 0.2f;
    float DAMAGE_SUBMISSION = 0.4f;
    float DAMAGE_SUBMISSION_TAP = 0.2f;
    float DAMAGE_SUBMISSION_SIG = 0.4f;
    float DAMAGE_LADDER_OFFENSE = 0.2f;
    float DAMAGE_LADDER_DEFENSE = 0.2f;
    // Multiplying by 1.0 changes nothing, so these two have no effect until they get another
    // value.
    float DAMAGE_MULTIPLIER_MODIFIED = 1.0f;
    float DAMAGE_MULTIPLIER_WEAPON = 1.0f;
    float DAMAGE_STEAL_SIGNATURE = 3.25f;
    float DAMAGE_DOUBLE_TEAM = 4.0f;
    float DAMAGE_ABILITY_BLEED = 2.75f;
    float DAMAGE_ABILITY_REGEN = 2.75f;
    // From here, pairs give the lower and upper end of a factor, and MIN must not exceed MAX. The
    // pair for ALL is the weakest of the PREF pairs, 1.05 to 1.15: it turns 100 damage into 105 to
    // 115, where the others give 120 to 135.
    float DAMAGE_PREF_ALL_MIN = 1.05f;
    float DAMAGE_PREF_ALL_MAX = 1.15f;
    float DAMAGE_PREF_STRIKE_MIN = 1.2f;
    float DAMAGE_PREF_STRIKE_MAX = 1.35f;
    float DAMAGE_PREF_CHARGE_MIN = 1.2f;
    float DAMAGE_PREF_CHARGE_MAX = 1.35f;
    float DAMAGE_PREF_SPECIAL_MIN = 1.2f;
    float DAMAGE_PREF_SPECIAL_MAX = 1.35f;
    float DAMAGE_PREF_SIGNATURE_MIN = 1.2f;
    float DAMAGE_PREF_SIGNATURE_MAX = 1.35f;
    float DAMAGE_PREF_SUBMISSION_MIN = 1.2f;
    float DAMAGE_PREF_SUBMISSION_MAX = 1.35f;
    float DAMAGE_PREF_NODQ_MIN = 1.2f;
    float DAMAGE_PREF_NODQ_MAX = 1.35f;
    // This range is separate from the single factor DAMAGE_STEAL_SIGNATURE above; changing one
    // doesn't move the other.
    float DAMAGE_STEAL_SIG_MIN = 1.0f;
    float DAMAGE_STEAL_SIG_MAX = 2.0f;
    float DAMAGE_SMASH_MIN = 1.0f;
    float DAMAGE_SMASH_MAX = 2.0f;
    float DAMAGE_CRITICAL_HIT = 0.5f;

    void Describe(Fields& f);
};
