// The names of what characters are described by.
#include "engine/base/EnumTable.h"
#include "roster/kinds/eAiBalanceInfo.h"
#include "roster/kinds/eCharStatTypeID.h"
#include "roster/kinds/eCharacterHeightClass.h"
#include "roster/kinds/eCharacterTag.h"
#include "roster/kinds/eEnhancementPlayer.h"
#include "roster/kinds/eEnhancementType.h"
#include "roster/kinds/eFightGender.h"
#include "roster/kinds/eOpponentOverride.h"
#include "roster/kinds/eOutroNames.h"
#include "roster/kinds/eRankConfigName.h"
#include "roster/kinds/eShowType.h"
#include "roster/kinds/eSynergyID.h"
#include "roster/kinds/eSynergyMultiplierType.h"
#include "roster/kinds/eTalentCategoryType.h"
#include "roster/kinds/eTalentNotification.h"
#include "roster/kinds/eTalentType.h"

const EnumTable& NamesOf(eShowType)
{
    static const EnumTable names{{"NONE", -1},       {"TORVEL", 0},        {"SKELDA", 1},      {"ICONS", 2},
                                 {"FREE_AGENT", 3},  {"PLOVAN", 4},        {"SPECIAL_1", 10},  {"SPECIAL_2", 11},
                                 {"SPECIAL_3", 12},  {"SPECIAL_4", 13},    {"SPECIAL_5", 14},  {"SPECIAL_6", 15},
                                 {"SPECIAL_7", 16},  {"SPECIAL_8", 17},    {"SPECIAL_9", 18},  {"SPECIAL_10", 19},
                                 {"SPECIAL_11", 20}, {"SPECIAL_12", 21},   {"SPECIAL_13", 22}, {"SPECIAL_14", 23},
                                 {"SPECIAL_15", 24}, {"SPECIAL_16", 25},   {"SPECIAL_17", 26}, {"SPECIAL_18", 27},
                                 {"ZOMBIE", 28},     {"HALL_OF_FAME", 29}, {"MAX", 30}};
    return names;
}

const EnumTable& NamesOf(eCharacterHeightClass)
{
    static const EnumTable names{{"HEIGHT_LEVEL_1", 0}, {"HEIGHT_LEVEL_2", 1}, {"HEIGHT_LEVEL_3", 2},
                                 {"HEIGHT_LEVEL_4", 3}, {"HEIGHT_LEVEL_5", 4}, {"MAX", 5}};
    return names;
}

const EnumTable& NamesOf(eOpponentOverride)
{
    static const EnumTable names{{"NONE", 0}, {"HEALTH", 1}, {"DAMAGE", 2}, {"HEALTH_DAMAGE", 3}, {"MAX", 4}};
    return names;
}

const EnumTable& NamesOf(eFightGender)
{
    static const EnumTable names{{"MALE", 0}, {"FEMALE", 1}, {"MIX", 2}};
    return names;
}

const EnumTable& NamesOf(eAiBalanceInfo)
{
    static const EnumTable names{
        {"NONE", 0},           {"B1_Normal", 1},     {"B2_Aggro", 2},     {"B3_Defensive", 3},
        {"B4_Wild", 4},        {"B5_TEST", 5},       {"B6_FTUE_1", 6},    {"B7_FTUE_2", 7},
        {"B8_Perfect", 8},     {"BC_Brawler", 9},    {"BC_Wildcard", 10}, {"BC_Technician", 11},
        {"BC_Powerhouse", 12}, {"BC_HighFlyer", 13}, {"BC_Showman", 14},  {"MAX", 15}};
    return names;
}

const EnumTable& NamesOf(eRankConfigName)
{
    static const EnumTable names{{"None", 0},
                                 {"RankConfig_Star_1", 1},
                                 {"RankConfig_Star_2", 2},
                                 {"RankConfig_Star_3", 3},
                                 {"RankConfig_Star_4", 4},
                                 {"RankConfig_Hero", 5},
                                 {"RankConfig_Star_5", 6},
                                 {"RankConfig_Star_6", 7},
                                 {"RankConfig_Star_7", 8},
                                 {"RankConfig_RisingStar", 9}};
    return names;
}

const EnumTable& NamesOf(eCharStatTypeID)
{
    static const EnumTable names{{"None", -1},
                                 {"Health", 0},
                                 {"Damage", 1},
                                 {"CriticalPerc", 2},
                                 {"CriticalDamage", 3},
                                 {"EnergyGain", 4},
                                 {"BlockPrevent", 5},
                                 {"AbilityDuration", 6},
                                 {"AbilityProbability", 7},
                                 {"AbilityPower", 8},
                                 {"AbilityProficiency", 9},
                                 {"BuffDuration", 10},
                                 {"BuffProbability", 11},
                                 {"BuffPower", 12},
                                 {"BuffProficiency", 13},
                                 {"DebuffDuration", 14},
                                 {"DebuffProbability", 15},
                                 {"DebuffPower", 16},
                                 {"DebuffProficiency", 17},
                                 {"HealthAbilityBoost", 18},
                                 {"EnergyAbilityBoost", 19},
                                 {"CriticalAbilityBoost", 20},
                                 {"DamageAbilityBoost", 21},
                                 {"StrikeAbilityBoost", 22},
                                 {"ChargeAbilityBoost", 23},
                                 {"SpecialMoveAbilityBoost", 24},
                                 {"SignatureMoveAbilityBoost", 25},
                                 {"AIBlockReduce", 26},
                                 {"AIParryReduce", 27},
                                 {"AIReversalReduce", 28},
                                 {"AIDifficultyReduce", 29},
                                 {"StatBoostAll", 30},
                                 {"BleedAbilityBoost", 31},
                                 {"NoReverseBoost", 32},
                                 {"CriticalNextBoost", 33},
                                 {"RandomAbilityBoost", 34},
                                 {"Max", 35}};
    return names;
}

const EnumTable& NamesOf(eTalentCategoryType)
{
    static const EnumTable names{{"OFFENSE", 0}, {"DEFENCE", 1}, {"SPECIAL", 2}};
    return names;
}

const EnumTable& NamesOf(eTalentType)
{
    static const EnumTable names{{"NONE", 0},
                                 {"INCREASE_ATTACK_DAMAGE", 1},
                                 {"TAP_SWIPE_IGNORE_BLOCK", 2},
                                 {"INCREASE_ATTACK_WHEN_HEALTH_BELOW_50_PERCENT", 3},
                                 {"INCREASE_CRIT_RATE", 4},
                                 {"INCREASE_CRIT_DAMAGE", 5},
                                 {"REDUCE_ACTIVE_BUFF_DURATION", 6},
                                 {"REDUCE_ACTIVE_DEBUFF_HEALING", 7},
                                 {"INCREASE_ATTACK_DECREASE_MAX_HEALTH", 8},
                                 {"INCREASE_ATTACK_DECREASE_MOVEMENT_SPEED", 9},
                                 {"INCREASE_BASE_HEALTH", 10},
                                 {"HEALTH_REGEN_OVER_TIME", 11},
                                 {"INCREASE_ALL_HEALING", 12},
                                 {"INCREASE_BASE_BLOCK_RATE", 13},
                                 {"NO_DAMAGE_WHEN_BLOCKED", 14},
                                 {"HEAL_HEALTH_PER_SECOND", 15},
                                 {"DECREASE_CRIT_DAMAGE_OVER_TIME", 16},
                                 {"REDUCE_DAMAGE_FROM_BLEED_POISON_STEAL_EFFECTS", 17},
                                 {"CANCEL_BLEED_POISON_STEAL_EFFECTS", 18},
                                 {"DECREASE_STUN_DURATION", 19},
                                 {"INCREASE_STUN_DURATION", 20},
                                 {"INCREASE_XP_GAIN", 21},
                                 {"INCREASE_CASH_AND_GOLD_REWARD", 22},
                                 {"ENERGY_RETURN_ON_SP1", 23},
                                 {"REDUCE_SP3_COST", 24},
                                 {"INCREASE_TAG_IN_ENERGY_RATE", 25},
                                 {"UNBLOCKED_ATTACKS_GRANT_MORE_ENERGY", 26},
                                 {"INCREASE_BLEED_HEALTHSTEAL_REGEN", 27},
                                 {"REDUCE_CRIT_DAMAGE_FROM_BLOCK", 28},
                                 {"MAX", 29}};
    return names;
}

const EnumTable& NamesOf(eTalentNotification)
{
    static const EnumTable names{{"NONE", -1},
                                 {"TALENT_INC_ATK_BELOW_50_PERC", 0},
                                 {"TALENT_CRIT_IGNORE_BLOCK_RATE", 1},
                                 {"TALENT_ACTIVE_BUFF_REDUCE_TIME", 2},
                                 {"TALENT_DEBUFF_REDUCE_HEALTH_EFFECTS", 3},
                                 {"TALENT_REGEN_FOR_TIME", 4},
                                 {"TALENT_PERFECT_BLOCK", 5},
                                 {"TALENT_INC_HEALTH_OVER_TIME", 6},
                                 {"TALENT_DEC_OPP_CRIT_DMG_OVER_TIME", 7},
                                 {"TALENT_LESS_DMG_FROM_BLEED_POISON", 8},
                                 {"TALENT_CANCEL_BLEED_POISON_EFFECTS", 9},
                                 {"TALENT_XP_BONUS", 10},
                                 {"TALENT_CASH_GOLD_BONUS", 11},
                                 {"TALENT_ENERGY_RETURN_SP1", 12},
                                 {"TALENT_TAG_IN_ENERGY_GAIN", 13},
                                 {"TALENT_UNBLOCKABLE_ENERGY_GAIN", 14}};
    return names;
}

const EnumTable& NamesOf(eSynergyID)
{
    static const EnumTable names{{"None", -1},           {"CLASS_BRAWLER", 4},    {"CLASS_WILDCARD", 5},
                                 {"CLASS_TECHNICAL", 6}, {"CLASS_POWERHOUSE", 7}, {"CLASS_HIGHFLYER", 8},
                                 {"CLASS_SHOWMAN", 9},   {"AUTHORITY", 29},       {"MAX", 83},
                                 {"FEATURED", 84}};
    return names;
}

const EnumTable& NamesOf(eOutroNames)
{
    static const EnumTable names{
        {"GENERIC_1", 0}, {"GENERIC_2", 1}, {"GENERIC_3", 2}, {"GENERIC_4", 3}, {"GENERIC_5", 4}};
    return names;
}

const EnumTable& NamesOf(eCharacterTag)
{
    static const EnumTable names = EnumTable{{"NONE", 0}, {"MAX", 231}}.AddNumbered("TAG_", 230, 1);
    return names;
}

const EnumTable& NamesOf(eEnhancementType)
{
    static const EnumTable names{{"NONE", 0},
                                 {"ENHANCE_ABIL_PARAM", 1},
                                 {"ENHANCE_ABIL_DURATION", 2},
                                 {"ENHANCE_ABIL_PROB", 3},
                                 {"ENHANCE_ABIL_BUFF_DURATION", 4},
                                 {"ENHANCE_ABIL_DEBUFF_DURATION", 5},
                                 {"ENHANCE_ABIL_HEALTH_REGEN", 6},
                                 {"ENHANCE_ABIL_HEALTH_BLEED", 7},
                                 {"ENHANCE_ABIL_ENERGY_GAIN", 8},
                                 {"ENHANCE_ABIL_ENERGY_BLEED", 9},
                                 {"ENHANCE_ABIL_CRITICAL_RATE", 10},
                                 {"ENHANCE_ABIL_CRITICAL_DAMAGE", 11},
                                 {"ENHANCE_ABIL_DAMAGE_ALL", 12},
                                 {"ENHANCE_ABIL_DAMAGE_T2T", 13},
                                 {"ENHANCE_ABIL_DAMAGE_CHARGE", 14},
                                 {"ENHANCE_ABIL_DAMAGE_SPECIAL", 15},
                                 {"ENHANCE_ABIL_DAMAGE_SIGNATURE", 16},
                                 {"ENHANCE_GAMEPLAY_DAMAGE", 17},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_T2T", 18},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_CHARGE", 19},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SPECIAL", 20},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE", 21},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SUBMISSION", 22},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_T2T_FOCUS", 23},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_CHARGE_FOCUS", 24},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SPECIAL_FOCUS", 25},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SIGNATURE_FOCUS", 26},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SUBMISSION_FOCUS", 27},
                                 {"ENHANCE_GAMEPLAY_BLOCK", 28},
                                 {"ENHANCE_GAMEPLAY_ENERGY", 29},
                                 {"ENHANCE_GAMEPLAY_CRITICAL_ALL", 30},
                                 {"ENHANCE_GAMEPLAY_CRITICAL_RATE", 31},
                                 {"ENHANCE_GAMEPLAY_CRITICAL_DAMAGE", 32},
                                 {"ENHANCE_GAMEPLAY_CRITICAL_DAMAGE_FOCUS", 33},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_1STAR", 34},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_2STAR", 35},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_3STAR", 36},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_4STAR", 37},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_5STAR", 38},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_TTL", 39},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SUPER_FOCUS", 40},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SHOW_0", 41},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SHOW_1", 42},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SHOW_2", 43},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_BRAWLER", 44},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_WILDCARD", 45},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_TECHNICIAN", 46},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_POWERHOUSE", 47},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_HIGHFLYER", 48},
                                 {"ENHANCE_GAMEPLAY_DAMAGE_SHOWMAN", 49},
                                 {"ENHANCE_ABIL_HEALTH_ALL", 50},
                                 {"ENHANCE_ABIL_ENERGY_ALL", 51},
                                 {"ENHANCE_ABIL_CRITICAL_ALL", 52},
                                 {"ENHANCE_ABIL_T2T_ALL", 53},
                                 {"ENHANCE_ABIL_CHARGE_ALL", 54},
                                 {"ENHANCE_ABIL_SPECIAL_ALL", 55},
                                 {"ENHANCE_ABIL_SIGNATURE_ALL", 56},
                                 {"ENHANCE_CLASS_BONUS", 57}};
    return names;
}

const EnumTable& NamesOf(eEnhancementPlayer)
{
    static const EnumTable names{{"BOTH", 0}, {"PLAYER", 1}, {"AI", 2}};
    return names;
}

const EnumTable& NamesOf(eSynergyMultiplierType)
{
    static const EnumTable names{{"NONE", 0},
                                 {"m_DamageSynergy", 1},
                                 {"m_CritPercentSynergy", 2},
                                 {"m_CritDamageSynergy", 3},
                                 {"m_EnergyGainSynergy", 4},
                                 {"m_BlockPreventSynergy", 5},
                                 {"m_HealthRegenSynergy", 6},
                                 {"m_CharRatingSynergy", 7},
                                 {"m_AbilityDurationSynergy", 8},
                                 {"m_AbilityProbabilitySynergy", 9},
                                 {"m_AbilityPowerSynergy", 10},
                                 {"m_AbilityProficiencySynergy", 11},
                                 {"m_BuffDurationSynergy", 12},
                                 {"m_BuffProbabilitySynergy", 13},
                                 {"m_BuffPowerSynergy", 14},
                                 {"m_BuffProficiencySynergy", 15},
                                 {"m_DebuffDurationSynergy", 16},
                                 {"m_DebuffProbabilitySynergy", 17},
                                 {"m_DebuffPowerSynergy", 18},
                                 {"m_DebuffProficiencySynergy", 19},
                                 {"m_HealthAbilityBoostSynergy", 20},
                                 {"m_EnergyAbilityBoostSynergy", 21},
                                 {"m_CriticalAbilityBoostSynergy", 22},
                                 {"m_DamageAbilityBoostSynergy", 23},
                                 {"m_StrikeAbilityBoostSynergy", 24},
                                 {"m_ChargeAbilityBoostSynergy", 25},
                                 {"m_SpecialMoveAbilityBoostSynergy", 26},
                                 {"m_SignatureMoveAbilityBoostSynergy", 27},
                                 {"m_AIBlockReduceSynergy", 28},
                                 {"m_AIParryReduceSynergy", 29},
                                 {"m_AIReversalReduceSynergy", 30},
                                 {"m_AIDifficultyReduceSynergy", 31},
                                 {"m_BleedAbilityBoostSynergy", 32},
                                 {"m_NoReverseBoostSynergy", 33},
                                 {"m_CriticalNextBoostSynergy", 34},
                                 {"m_RandomAbilityBoostSynergy", 35},
                                 {"MAX", 36}};
    return names;
}
