// Numbers that tune a fight. Times are in seconds, stuns in frames, health and chances are fractions.
#pragma once

#include "core/balancing/EVENT_ENERGY.h"

#include <vector>

class Fields;

struct GAMEPLAY_VARIABLES
{
    // The numbers with STUNFRAMES: for how many frames blows and blocks stun fighters. PIN_HEALTH_WIN: part of the full
    // health at which a pin wins at once; PIN_HEALTH_QTE: part at which a fighter can be pinned
    int COMBOEND_STUNFRAMES = 8;
    int BLOCKED_STUNFRAMES = 15;
    int BLOCKED_STUNFRAMES_AI = 30;
    int INITBLOCK_STUNFRAMES = 20;
    int INITBLOCK_STUNFRAMES_AI = 40;
    float PIN_HEALTH_WIN = 0.01f;
    float PIN_HEALTH_QTE = 0.3f;

    // The pin meter, on which a tap stops a moving mark
    int PIN_METER_LENGTH = 800;
    float PIN_HEALTH_PERCENT_MIN = 0.0f;
    float PIN_HEALTH_PERCENT_MAX = 0.5f;
    float PIN_METER_SPEED_MIN = 1.0f;
    float PIN_METER_SPEED_MAX = 1.6f;
    float PIN_ZONE_SIZE_MIN = 0.008f;
    float PIN_ZONE_SIZE_MAX = 0.1f;
    float PIN_COUNT_SPEED_DECREASE = 0.06f;
    float PIN_COUNT_ZONE_INCREASE = 0.015f;
    float POST_PIN_DELAY = 0.35f;
    float PIN_COUNT_SPEED_DECREASE_VAR = 0.75f;
    float PIN_COUNT_ZONE_INCREASE_VAR = 0.75f;
    float PIN_LAST_CHANCE_MIN = 0.75f;
    float PIN_LAST_CHANCE_MAX = 0.95f;
    float PIN_EARLY_MULTI_MIN = 0.1f;
    float PIN_EARLY_MULTI_MAX = 0.4f;
    float PIN_PLAYER_EARLY_MIN = 0.1f;
    float PIN_PLAYER_EARLY_MAX = 0.9f;
    float PIN_PLAYER_EARLY_LVL = 10.0f;

    // The arrows that players must swipe in order during a submission hold
    int MATCH_COUNT = 3;
    float MATCH_TIME_INIT = 8.0f;
    float MATCH_TIME_INIT_PP = 6.0f;
    float MATCH_TIME_ERROR = 0.75f;
    float MATCH_TIME_ADD = 1.0f;
    float MATCH_TIME_SUBTRACT = 0.35f;
    float MATCH_TIME_ANIM = 0.5f;

    // The circles of a hold, which shrink one after another until the attacker taps. CIRCLE_COUNT is their number
    int CIRCLE_COUNT = 8;
    int CIRCLE_COUNT_OPP = 3;
    int CIRCLE_COUNT_OPP_MAX = 5;
    float CIRCLE_TIME_MAX = 1.35f;
    float CIRCLE_TIME_MIN = 0.35f;
    float CIRCLE_TIME_INC = 0.1f;
    float CIRCLE_TIME_DELAY_MIN = 0.25f;
    float CIRCLE_TIME_DELAY_MAX = 0.675f;
    float CIRCLE_TIME_DELAY_INC = 0.075f;
    float CIRCLE_TARGET_MIN = 0.725f;
    float CIRCLE_TARGET_MAX = 0.725f;
    float CIRCLE_TARGET_THRESHOLD = 0.025f;

    // The same numbers for fights with a ladder: those of the circles (CIRCLE) and those of the arrows (MATCH)
    int CIRCLE_COUNT_LADDER = 4;
    float CIRCLE_TIME_MAX_LADDER = 1.35f;
    float CIRCLE_TIME_MIN_LADDER = 0.35f;
    float CIRCLE_TIME_INC_LADDER = 0.1f;
    float CIRCLE_TIME_DELAY_MIN_LADDER = 0.25f;
    float CIRCLE_TIME_DELAY_MAX_LADDER = 0.675f;
    float CIRCLE_TIME_DELAY_INC_LADDER = 0.075f;
    float CIRCLE_TARGET_MIN_LADDER = 0.725f;
    float CIRCLE_TARGET_MAX_LADDER = 0.725f;
    int MATCH_COUNT_LADDER_MIN = 6;
    int MATCH_COUNT_LADDER_MAX = 4;
    int MATCH_TURNS_LADDER = 5;
    float MATCH_TIME_LADDER_MIN = 2.0f;
    float MATCH_TIME_LADDER_MAX = 2.5f;
    int REVERSE_COUNT_LADDER = 2;
    float MATCH_TIME_LADDER_VARIANCE = 0.1f;

    // The bar that fills during a strong move, until the player taps
    float QTE_DAMAGE_BAR_DURATION = 1.0f;
    int QTE_DAMAGE_BAR_DAMAGE_PERCENT_PRIMARY = 20;
    int QTE_DAMAGE_BAR_DAMAGE_PERCENT_SECONDARY = 12;
    int QTE_DAMAGE_BAR_LENGTH = 800;
    float QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_BASE = 10.0f;
    float QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_MAX = 16.0f;
    float QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_MIN = 4.0f;
    float QTE_DAMAGE_BAR_ZONE_SEC_SIZE_FACTOR = 1.25f;
    float QTE_DAMAGE_BAR_RATING_DIFF_MAX = 1000.0f;

    // The energy that fighters have, gain and lose
    float m_MaxEnergy = 10.0f;
    float m_MaxEnergySuper = 12.0f;
    // the most energy that a fighter can have in submission matches
    float m_MaxEnergySubmission = 10.0f;
    float m_fillRatePlayer = 0.05f;
    float m_fillRateOpponent = 0.03f;
    float energyOnMissMin = 0.0f;
    float energyOnMissMax = 0.0f;
    float energyLossOnBlockMin = 0.0f;
    float energyLossOnBlockMax = 0.0f;
    float energyGainOnBlockMin = 0.5f;
    float energyGainOnBlockMax = 0.75f;
    float energyOnHitMin = 0.75f;
    float energyOnHitMax = 1.0f;
    float energyGotHitMin = 0.5f;
    float energyGotHitMax = 0.75f;
    float energyOnDodge = 1.0f;
    float m_fillRatePlayerFinishHim = 0.2f;
    float m_fillRateOppFinishHim = 0.1f;
    float energyRatingGainMin = 0.3f;
    float energyRatingGainMax = 1.0f;
    float energyRatingGainAmt = 1.25f;
    float energyRatingDecreaseMin = -0.3f;
    float energyRatingDecreaseMax = -1.0f;
    float energyRatingDecreaseAmt = 0.75f;
    EVENT_ENERGY energyEventA;
    EVENT_ENERGY energyEventB;
    float SP1ReversalEnergyCostMultiplier = 1.0f;
    float SP2ReversalEnergyCostMultiplier = 1.0f;
    float SP3ReversalEnergyCostMultiplier = 1.0f;
    float ReversalEnergyCostMultiplier_1 = 1.0f;
    float ReversalEnergyCostMultiplier_2 = 1.0f;
    float ReversalEnergyCostMultiplier_3 = 1.0f;
    float ReversalEnergyCostMultiplier_4 = 1.0f;
    bool ReversalEnergyCostDeductionEnabled = false;

    // Changes between partners, above all when the computer's fighters make them
    float m_TagThreshold_DeltaHP = 0.3f;
    float m_TagThreshIncrement = 0.05f;
    float m_TagPINFactor = 0.5f;
    float m_AIEnableDelayPlayerTag = 0.25f;
    bool m_IsNewTagReversible = true;
    float startTagProb = 0.1f;
    float startTagProbIncr = 0.1f;
    float tagProbIncrMin = 0.1f;
    float tagProbIncrMax = 0.1f;

    // Other numbers of a fight
    bool useQuickResponseBlock = false;
    bool useQuickResponseCharge = false;
    float FIGHT_TIMER_LADDER = 0.7f;
    int lastChanceXPStart = 10;
    float lastChancePercent = 0.125f;
    bool parryChargeEnabled = true;
    float parryChargeTime = 0.2f;
    float parryTime = 0.12f;
    std::vector<float> m_lstParryChargeTime;
    std::vector<float> m_lstParryTime;
    float aiSmashSkillChancePercent = 0.05f;
    float blockPreventMin = 0.55f;
    float blockPreventMax = 0.95f;
    int AIReversalLevel = 3;
    int AIRevOfReversalLevel = 5;

    void Describe(Fields& f);
};
