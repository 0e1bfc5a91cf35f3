// Numbers that tune the abilities: factors by rarity, and the ranges of their chances.
#pragma once

#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eCharacterAbility.h"

#include <vector>

class Fields;

// Holds two scales that must not be mixed up: the factors by rarity and skill lie around 1, while
// the ranges that end in _Prob and _ProbMax run up to 100. A chance of 0.5 in such a range would
// be half a point, not one half. All members are public and have defaults, so a new object can be
// used before any data is read into it.
struct ABILITY_VARIABLES
{
    // Probability factors by rarity. They rise from 0.5 to 1.0 over the first four stars, and HERO
    // has the same 0.85 as STAR3. STAR5 and STAR6 have no factor here, although both have one for
    // duration and one for the parameter.
    float ABILITY_STAR1_PROB = 0.5f;
    float ABILITY_STAR2_PROB = 0.65f;
    float ABILITY_STAR3_PROB = 0.85f;
    float ABILITY_STAR4_PROB = 1.0f;
    float ABILITY_HERO_PROB = 0.85f;
    float ABILITY_STAR7_PROB = 1.0f;
    // The duration factors are all 1.0, and so are the parameter factors after them. With these
    // defaults, rarity makes a difference to probability alone.
    float ABILITY_STAR1_DURATION = 1.0f;
    float ABILITY_STAR2_DURATION = 1.0f;
    float ABILITY_STAR3_DURATION = 1.0f;
    float ABILITY_STAR4_DURATION = 1.0f;
    float ABILITY_STAR5_DURATION = 1.0f;
    float ABILITY_STAR6_DURATION = 1.0f;
    float ABILITY_HERO_DURATION = 1.0f;
    float ABILITY_STAR7_DURATION = 1.0f;
    float ABILITY_STAR1_PARAM = 1.0f;
    float ABILITY_STAR2_PARAM = 1.0f;
    float ABILITY_STAR3_PARAM = 1.0f;
    float ABILITY_STAR4_PARAM = 1.0f;
    float ABILITY_STAR5_PARAM = 1.0f;
    float ABILITY_STAR6_PARAM = 1.0f;
    float ABILITY_HERO_PARAM = 1.0f;
    float ABILITY_STAR7_PARAM = 1.0f;
    // How much the character's skill counts, separately for probability, duration and parameter.
    // The three IGNORE_CHARSTAT lists name what is exempt from each.
    float ABILITY_CHARSTAT_PROB = 0.25f;
    float ABILITY_CHARSTAT_DURATION = 0.25f;
    float ABILITY_CHARSTAT_PARAM = 0.25f;
    // The only one of these probability factors above 1. Applied to a chance of 50, it gives 55; a
    // chance above about 90.9 would pass 100.
    float ABILITY_OPP_PROB = 1.1f;
    // Triggers whose probability ignores one influence. There is a list for ABILITY_OPP_PROB, one for rarity, and one
    // for the character's skill.
    std::vector<eAbilityTriggerType> IGNORE_OPP_PROB;
    std::vector<eAbilityTriggerType> IGNORE_RARITY_PROB;
    std::vector<eAbilityTriggerType> IGNORE_CHARSTAT_PROB;
    // From here on the lists hold abilities, not triggers: exemptions for probability go by what
    // sets an ability off, those for duration and parameter by the ability itself. All lists start
    // empty, so nothing is exempt by default.
    std::vector<eCharacterAbility> IGNORE_RARITY_DURATION;
    std::vector<eCharacterAbility> IGNORE_CHARSTAT_DURATION;
    std::vector<eCharacterAbility> IGNORE_RARITY_PARAM;
    std::vector<eCharacterAbility> IGNORE_CHARSTAT_PARAM;
    // Each trigger has a pair, its lowest and its highest chance. The struct neither sorts nor
    // limits them, so whoever changes one must keep _Prob at or below _ProbMax, and both within 0
    // to 100.
    float BLOCK_SUCCESS_Prob = 5.0f;
    float BLOCK_SUCCESS_ProbMax = 10.0f;
    float TAP_SWIPE_SUCCESS_Prob = 5.0f;
    float TAP_SWIPE_SUCCESS_ProbMax = 10.0f;
    float SPECIAL_SUCCESS_Prob = 50.0f;
    float SPECIAL_SUCCESS_ProbMax = 70.0f;
    float CHARGE_SUCESS_Prob = 60.0f;
    float CHARGE_SUCESS_ProbMax = 80.0f;
    float SHARED_SP_SUCCESS_Prob = 65.0f;
    float SHARED_SP_SUCCESS_ProbMax = 85.0f;
    float SIGNATURE_SUCCESS_Prob = 70.0f;
    float SIGNATURE_SUCCESS_ProbMax = 90.0f;
    float REVERSE_SUCCESS_Prob = 65.0f;
    float REVERSE_SUCCESS_ProbMax = 80.0f;
    // Both ends are equal here, which leaves no range: the chance is 100 wherever in the pair it
    // is taken. The same holds for the other pairs of 100 and 100 below.
    float SIGNATURE_ACTIVE_Prob = 100.0f;
    float SIGNATURE_ACTIVE_ProbMax = 100.0f;
    float COMBO_NUMBER_Prob = 100.0f;
    float COMBO_NUMBER_ProbMax = 100.0f;
    float LOW_HEALTH_Prob = 100.0f;
    float LOW_HEALTH_ProbMax = 100.0f;
    float FULL_ENERGY_Prob = 100.0f;
    float FULL_ENERGY_ProbMax = 100.0f;
    float PIN_BREAK_Prob = 75.0f;
    float PIN_BREAK_ProbMax = 90.0f;
    float SUBMISSION_SUCCESS_Prob = 75.0f;
    float SUBMISSION_SUCCESS_ProbMax = 95.0f;
    float TAUNT_SUCCESS_Prob = 55.0f;
    float TAUNT_SUCCESS_ProbMax = 70.0f;
    float PARRY_SUCCESS_Prob = 75.0f;
    float PARRY_SUCCESS_ProbMax = 90.0f;
    float DODGE_SUCCESS_Prob = 80.0f;
    float DODGE_SUCCESS_ProbMax = 95.0f;
    float PASSIVE_Prob = 100.0f;
    float PASSIVE_ProbMax = 100.0f;
    float HIT_SUCCESS_Prob = 4.0f;
    float HIT_SUCCESS_ProbMax = 8.0f;
    float SPECIFIC_MOVE_Prob = 100.0f;
    float SPECIFIC_MOVE_ProbMax = 100.0f;
    // This range and that of BIG_DAMAGE are the widest, with 30 points between their ends, so here
    // the position within the range matters most.
    float CRITICAL_HIT_SUCCESS_Prob = 45.0f;
    float CRITICAL_HIT_SUCCESS_ProbMax = 75.0f;
    // The INIT ranges are each 15 points wide. Submission shares the values of the signature, 80
    // to 95.
    float INIT_ALL_Prob = 65.0f;
    float INIT_ALL_ProbMax = 80.0f;
    float INIT_CHARGE_Prob = 70.0f;
    float INIT_CHARGE_ProbMax = 85.0f;
    float INIT_SHARED_SP_Prob = 75.0f;
    float INIT_SHARED_SP_ProbMax = 90.0f;
    float INIT_SIGNATURE_Prob = 80.0f;
    float INIT_SIGNATURE_ProbMax = 95.0f;
    float INIT_SUBMISSION_Prob = 80.0f;
    float INIT_SUBMISSION_ProbMax = 95.0f;
    float ABILITY_ALL_Prob = 40.0f;
    float ABILITY_ALL_ProbMax = 50.0f;
    float ABILITY_BUFF_Prob = 60.0f;
    float ABILITY_BUFF_ProbMax = 70.0f;
    float ABILITY_DEBUFF_Prob = 60.0f;
    float ABILITY_DEBUFF_ProbMax = 70.0f;
    float NODQ_SUCCESS_Prob = 85.0f;
    float NODQ_SUCCESS_ProbMax = 95.0f;
    float TAG_SUCCESS_Prob = 50.0f;
    float TAG_SUCCESS_ProbMax = 60.0f;
    float BIG_DAMAGE_Prob = 40.0f;
    float BIG_DAMAGE_ProbMax = 70.0f;
    float START_MATCH_Prob = 35.0f;
    float START_MATCH_ProbMax = 50.0f;
    // Starts at 85, far above the 50 at which the plain START_MATCH range ends, so the two never
    // overlap.
    float START_MATCH_LOWHEALTH_Prob = 85.0f;
    float START_MATCH_LOWHEALTH_ProbMax = 100.0f;
    float TIME_INTERVAL_Prob = 80.0f;
    float TIME_INTERVAL_ProbMax = 95.0f;
    float SUPER_SUCCESS_Prob = 70.0f;
    float SUPER_SUCCESS_ProbMax = 90.0f;
    float DASH_BACK_Prob = 5.0f;
    float DASH_BACK_ProbMax = 10.0f;
    float T2T_MISS_Prob = 5.0f;
    float T2T_MISS_ProbMax = 10.0f;
    // The three MISS ranges from here repeat the values of their SUCCESS counterparts, such as 60
    // to 80 for a charge. They are separate fields, so a change to one side leaves the other as it
    // was.
    float CHARGE_MISS_Prob = 60.0f;
    float CHARGE_MISS_ProbMax = 80.0f;
    float SHARED_SP_MISS_Prob = 65.0f;
    float SHARED_SP_MISS_ProbMax = 85.0f;
    float SIGNATURE_MISS_Prob = 70.0f;
    float SIGNATURE_MISS_ProbMax = 90.0f;
    float START_CHAR_RARITY_Prob = 85.0f;
    float START_CHAR_RARITY_ProbMax = 100.0f;
    float START_CHAR_SHOW_Prob = 85.0f;
    float START_CHAR_SHOW_ProbMax = 100.0f;
    float START_CHAR_CLASS_Prob = 85.0f;
    float START_CHAR_CLASS_ProbMax = 100.0f;
    // The thresholds are fractions, unlike the chances above: 0.35 corresponds to 35 of 100.
    float ABILITY_PIN_EARLY_THRESHOLD = 0.5f;
    float ABILITY_START_LOWHEALTH_THRESHOLD = 0.35f;
    float ABILITY_BIG_DAMAGE_THRESHOLD = 0.15f;
    float ABILITY_TIME_INTERVAL = 20.0f;
    float ABILITY_NON_FOCUS_DAMAGE = 0.2f;
    float PIN_ABILITY_DURATION_EXT = 4.2f;

    void Describe(Fields& f);
};
