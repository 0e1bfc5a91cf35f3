/*
 * Keeps the one shared set of balancing values and fills it from a JSON file. Load reads into a
 * fresh object and replaces the shared one only if that succeeds. During reading,
 * GameVariables::Describe names the sections, and the Describe methods of the section types name
 * the values within them. A value therefore needs both a member in its struct and an entry in the
 * matching Describe. Code elsewhere gets the values through Instance, which works even before
 * Load, but then gives the defaults.
 */
#include "core/balancing/GameVariables.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"

// Creates the object at the first call and never deletes it, so destructors of other static
// objects can still use it while the program ends. C++ makes the creation itself thread-safe, but
// nothing here guards later access: a thread that reads values while Load assigns new ones would
// race with it.
GameVariables& GameVariables::Instance()
{
    static GameVariables& instance = *new GameVariables;
    return instance;
}

/// Reads the file with the balancing values. If it contains values for which there is no member here, the log names
/// them.
void GameVariables::Load()
{
    // A new object rather than *this, so that a value that the file lacks gets its default and not
    // what an earlier Load had read.
    GameVariables read;
    // If reading fails, *this stays as it was, even if `read` has been filled in part. On success
    // the values are moved into the existing object, so references from Instance remain valid, but
    // references to elements of containers inside it may not; fetch those again after a Load.
    if (iCDNEngineJSON().GetObject("GameBalancing/_GameVariables.txt", read)) *this = std::move(read);
}

// Names the top level of the file, grouped by area. All groups go to the same `f` without a
// prefix, so moving a name from one group to another doesn't change where it is looked up.
// Renaming a member does, because its name is also the name in the file.
void GameVariables::Describe(Fields& f)
{
    MEMBERS(f, TeamManagerData, CharData, MoveData, GameplayVariables, CardDamageVariables, AbilityVariables,
            CharacterSetupData, TeamConstants, ClassBonusConfig, CharUpgradeData, MgrUpgradeData, m_TALENT_TREE_DATA);
    MEMBERS(f, PlayerWallet, m_PlayerEnergy, EnergyFillingTimeInSec, AllianceEnergyFillingTimeInSec,
            m_SeasonPassVariable, m_VipPassData, m_FreeAgentConfigData, StashItemExpiryTimeInMins,
            GachaCharacterReceivedStarRatingIndex, m_SpecialCurrency, m_Special2Currency, m_Special3Currency,
            m_Special4Currency, m_Special5Currency, m_Special6Currency, DailyRewardCohort, TutorialData, m_RateUsConfig,
            m_VUD_Variable, m_StarterPackOssineScoreAB, Calculation, ShowGameBalancingFilePopup);
    MEMBERS(f, PvEEventUnlockLevel, VersusUnlockLevel, AllianceUnlockLevel, VHUnlockLevel, ChallengesUnlockLevel);
    MEMBERS(f, PvEModeConfig, StoryModeConfig, StoryModeCardConfig, StoryModeBeltBonusConfig, PvEBeltBonusConfig,
            SecProgressionShardsFightRewards, m_VH_DATA, VHFightButtonDisableTimerBeforePhaseChanges, m_RTG_DATA,
            LocalMultiplayerConfig);
    MEMBERS(f, m_PvPConfig, m_PvP_1v1_Config, m_PvP_Tag_Config, m_PvP_Tag_Config_3v3, m_PvP_Tag_Config_Sponsored,
            m_PvP_Rivals_Config, VersusSquad, m_PvPSingleModeBGName, m_PvPRivalModeBGName);
    MEMBERS(f, m_allianceData, m_AllianceCoolDownConfig, m_AllianceEvtScoreConfig, m_AllianceBGConstants,
            m_AllianceMultiplierConversionValue, Treasury);
    // Kept apart from the members that are read. Without any entry here, it would count as a value
    // without a member, and the log would name it at each Load that finds it.
    SKIPPED(f, m_AllianceWarConstants);
}

void GAMEPLAY_VARIABLES::Describe(Fields& f)
{
    // Min and Max in these names don't promise numeric order. By default MATCH_COUNT_LADDER_MIN is
    // 6 and MATCH_COUNT_LADDER_MAX is 4, and energyRatingDecreaseMin is -0.3 while
    // energyRatingDecreaseMax is -1. They are the two ends of a scale, so passing them to
    // std::clamp as lower and upper limit would be undefined behaviour. energyEventA and
    // energyEventB are missing from this list because their values aren't nested in the file but
    // stand beside these, under prefixes.
    MEMBERS(f, COMBOEND_STUNFRAMES, BLOCKED_STUNFRAMES, BLOCKED_STUNFRAMES_AI, INITBLOCK_STUNFRAMES,
            INITBLOCK_STUNFRAMES_AI, PIN_HEALTH_WIN, PIN_HEALTH_QTE, PIN_METER_LENGTH, PIN_HEALTH_PERCENT_MIN,
            PIN_HEALTH_PERCENT_MAX, PIN_METER_SPEED_MIN, PIN_METER_SPEED_MAX, PIN_ZONE_SIZE_MIN, PIN_ZONE_SIZE_MAX,
            PIN_COUNT_SPEED_DECREASE, PIN_COUNT_ZONE_INCREASE, POST_PIN_DELAY, PIN_COUNT_SPEED_DECREASE_VAR,
            PIN_COUNT_ZONE_INCREASE_VAR, PIN_LAST_CHANCE_MIN, PIN_LAST_CHANCE_MAX, PIN_EARLY_MULTI_MIN,
            PIN_EARLY_MULTI_MAX, PIN_PLAYER_EARLY_MIN, PIN_PLAYER_EARLY_MAX, PIN_PLAYER_EARLY_LVL, MATCH_COUNT,
            MATCH_TIME_INIT, MATCH_TIME_INIT_PP, MATCH_TIME_ERROR, MATCH_TIME_ADD, MATCH_TIME_SUBTRACT, MATCH_TIME_ANIM,
            CIRCLE_COUNT, CIRCLE_COUNT_OPP, CIRCLE_COUNT_OPP_MAX, CIRCLE_TIME_MAX, CIRCLE_TIME_MIN, CIRCLE_TIME_INC,
            CIRCLE_TIME_DELAY_MIN, CIRCLE_TIME_DELAY_MAX, CIRCLE_TIME_DELAY_INC, CIRCLE_TARGET_MIN, CIRCLE_TARGET_MAX,
            CIRCLE_TARGET_THRESHOLD, CIRCLE_COUNT_LADDER, CIRCLE_TIME_MAX_LADDER, CIRCLE_TIME_MIN_LADDER,
            CIRCLE_TIME_INC_LADDER, CIRCLE_TIME_DELAY_MIN_LADDER, CIRCLE_TIME_DELAY_MAX_LADDER,
            CIRCLE_TIME_DELAY_INC_LADDER, CIRCLE_TARGET_MIN_LADDER, CIRCLE_TARGET_MAX_LADDER, MATCH_COUNT_LADDER_MIN,
            MATCH_COUNT_LADDER_MAX, MATCH_TURNS_LADDER, MATCH_TIME_LADDER_MIN, MATCH_TIME_LADDER_MAX,
            REVERSE_COUNT_LADDER, MATCH_TIME_LADDER_VARIANCE, QTE_DAMAGE_BAR_DURATION,
            QTE_DAMAGE_BAR_DAMAGE_PERCENT_PRIMARY, QTE_DAMAGE_BAR_DAMAGE_PERCENT_SECONDARY, QTE_DAMAGE_BAR_LENGTH,
            QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_BASE, QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_MAX,
            QTE_DAMAGE_BAR_ZONE_PRIMARY_SIZE_MIN, QTE_DAMAGE_BAR_ZONE_SEC_SIZE_FACTOR, QTE_DAMAGE_BAR_RATING_DIFF_MAX,
            m_MaxEnergy, m_MaxEnergySuper, m_MaxEnergySubmission, m_fillRatePlayer, m_fillRateOpponent, energyOnMissMin,
            energyOnMissMax, energyLossOnBlockMin, energyLossOnBlockMax, energyGainOnBlockMin, energyGainOnBlockMax,
            energyOnHitMin, energyOnHitMax, energyGotHitMin, energyGotHitMax, energyOnDodge, m_fillRatePlayerFinishHim,
            m_fillRateOppFinishHim, energyRatingGainMin, energyRatingGainMax, energyRatingGainAmt,
            energyRatingDecreaseMin, energyRatingDecreaseMax, energyRatingDecreaseAmt, SP1ReversalEnergyCostMultiplier,
            SP2ReversalEnergyCostMultiplier, SP3ReversalEnergyCostMultiplier, ReversalEnergyCostMultiplier_1,
            ReversalEnergyCostMultiplier_2, ReversalEnergyCostMultiplier_3, ReversalEnergyCostMultiplier_4,
            ReversalEnergyCostDeductionEnabled, m_TagThreshold_DeltaHP, m_TagThreshIncrement, m_TagPINFactor,
            m_AIEnableDelayPlayerTag, m_IsNewTagReversible, startTagProb, startTagProbIncr, tagProbIncrMin,
            tagProbIncrMax, useQuickResponseBlock, useQuickResponseCharge, FIGHT_TIMER_LADDER, lastChanceXPStart,
            lastChancePercent, parryChargeEnabled, parryChargeTime, parryTime, m_lstParryChargeTime, m_lstParryTime,
            aiSmashSkillChancePercent, blockPreventMin, blockPreventMax, AIReversalLevel, AIRevOfReversalLevel);
    // in the file, the names of an event's values begin with "energy" and the servers' name for the event
    energyEventA.Describe(f, "energyMobrix");
    // Both events have the same type and the same defaults, so the prefix alone decides which
    // values each gets. Swapping the two strings would still compile and read, but would exchange
    // the events' tuning.
    energyEventB.Describe(f, "energyCINDREL");
}

// Builds each name from the event's prefix, the value's name and, where needed, the end of the
// range and the side. "energyMobrix" and "TauntMultiplier", for example, give
// "energyMobrixTauntMultiplier".
void EVENT_ENERGY::Describe(Fields& f, const std::string& match)
{
    // Min is the value against an opponent with full health and Max the one against an opponent
    // with none, whichever is larger. With the default onHit of 1.25 and 2, Range::At gives 1.25
    // at health 1, 1.625 at 0.5 and 2 at 0. The side comes after Min or Max, as in
    // "energyMobrixOnHitMultiplierMinOpp". Inside the lambda, `range` means the parameter.
    const auto range = [&](const std::string& name, Range& range, const std::string& side) {
        f(match + name + "Min" + side, range.fresh);
        f(match + name + "Max" + side, range.beaten);
    };
    // The fill rates can't join the loop below, because their names have the side before Min and
    // Max: "energyMobrixFillRateOppMin", not "energyMobrixFillRateMinOpp".
    range("FillRatePlayer", player.fillRate, "");
    range("FillRateOpp", opponent.fillRate, "");
    // A single number and not a Range, so the name has neither Min nor Max, and the opponent's
    // health doesn't change it.
    f(match + "FillRateFinishHimPlayer", player.fillRateFinishHim);
    f(match + "FillRateFinishHimOpp", opponent.fillRateFinishHim);
    // The pairs hold pointers, so that `f` gets the members themselves; with copies of the sides,
    // the values read would be lost at the end of the loop. std::pair turns both string literals
    // into const char*, which gives the two pairs the same type despite the different lengths of
    // the literals, as the braced list requires.
    for (auto [side, ending] : {std::pair(&player, ""), std::pair(&opponent, "Opp")}) {
        range("OnHitMultiplier", side->onHit, ending);
        range("GotHitMultiplier", side->gotHit, ending);
        range("OnBlockMultiplier", side->onBlock, ending);
    }
    // One factor for the whole event, which is why it belongs to neither Side.
    f(match + "TauntMultiplier", taunt);
}

void CARD_DAMAGE_DATA::Describe(Fields& f)
{
    // DAMAGE_STEAL_SIGNATURE and the pair DAMAGE_STEAL_SIG_MIN and DAMAGE_STEAL_SIG_MAX are
    // separate values, despite their similar names.
    MEMBERS(f, m_DamageIncPerReversal, DAMAGE_TAP, DAMAGE_SWIPE, DAMAGE_CHARGE, DAMAGE_SP_CHARGE, DAMAGE_SP_SHARED,
            DAMAGE_SP_SIGNATURE, DAMAGE_SP_SUPER, DAMAGE_SP_INIT, DAMAGE_SUBMISSION, DAMAGE_SUBMISSION_TAP,
            DAMAGE_SUBMISSION_SIG, DAMAGE_LADDER_OFFENSE, DAMAGE_LADDER_DEFENSE, DAMAGE_MULTIPLIER_MODIFIED,
            DAMAGE_MULTIPLIER_WEAPON, DAMAGE_STEAL_SIGNATURE, DAMAGE_DOUBLE_TEAM, DAMAGE_ABILITY_BLEED,
            DAMAGE_ABILITY_REGEN, DAMAGE_PREF_ALL_MIN, DAMAGE_PREF_ALL_MAX, DAMAGE_PREF_STRIKE_MIN,
            DAMAGE_PREF_STRIKE_MAX, DAMAGE_PREF_CHARGE_MIN, DAMAGE_PREF_CHARGE_MAX, DAMAGE_PREF_SPECIAL_MIN,
            DAMAGE_PREF_SPECIAL_MAX, DAMAGE_PREF_SIGNATURE_MIN, DAMAGE_PREF_SIGNATURE_MAX, DAMAGE_PREF_SUBMISSION_MIN,
            DAMAGE_PREF_SUBMISSION_MAX, DAMAGE_PREF_NODQ_MIN, DAMAGE_PREF_NODQ_MAX, DAMAGE_STEAL_SIG_MIN,
            DAMAGE_STEAL_SIG_MAX, DAMAGE_SMASH_MIN, DAMAGE_SMASH_MAX, DAMAGE_CRITICAL_HIT);
}

void ABILITY_VARIABLES::Describe(Fields& f)
{
    // Spelling and case have to stay exactly as they are, including _Prob beside _PROB, since
    // these are the names looked up in the file. A new trigger needs two entries, as with
    // BLOCK_SUCCESS_Prob and BLOCK_SUCCESS_ProbMax.
    MEMBERS(f, ABILITY_STAR1_PROB, ABILITY_STAR2_PROB, ABILITY_STAR3_PROB, ABILITY_STAR4_PROB, ABILITY_HERO_PROB,
            ABILITY_STAR7_PROB, ABILITY_STAR1_DURATION, ABILITY_STAR2_DURATION, ABILITY_STAR3_DURATION,
            ABILITY_STAR4_DURATION, ABILITY_STAR5_DURATION, ABILITY_STAR6_DURATION, ABILITY_HERO_DURATION,
            ABILITY_STAR7_DURATION, ABILITY_STAR1_PARAM, ABILITY_STAR2_PARAM, ABILITY_STAR3_PARAM, ABILITY_STAR4_PARAM,
            ABILITY_STAR5_PARAM, ABILITY_STAR6_PARAM, ABILITY_HERO_PARAM, ABILITY_STAR7_PARAM, ABILITY_CHARSTAT_PROB,
            ABILITY_CHARSTAT_DURATION, ABILITY_CHARSTAT_PARAM, ABILITY_OPP_PROB, IGNORE_OPP_PROB, IGNORE_RARITY_PROB,
            IGNORE_CHARSTAT_PROB, IGNORE_RARITY_DURATION, IGNORE_CHARSTAT_DURATION, IGNORE_RARITY_PARAM,
            IGNORE_CHARSTAT_PARAM, BLOCK_SUCCESS_Prob, BLOCK_SUCCESS_ProbMax, TAP_SWIPE_SUCCESS_Prob,
            TAP_SWIPE_SUCCESS_ProbMax, SPECIAL_SUCCESS_Prob, SPECIAL_SUCCESS_ProbMax, CHARGE_SUCESS_Prob,
            CHARGE_SUCESS_ProbMax, SHARED_SP_SUCCESS_Prob, SHARED_SP_SUCCESS_ProbMax, SIGNATURE_SUCCESS_Prob,
            SIGNATURE_SUCCESS_ProbMax, REVERSE_SUCCESS_Prob, REVERSE_SUCCESS_ProbMax, SIGNATURE_ACTIVE_Prob,
            SIGNATURE_ACTIVE_ProbMax, COMBO_NUMBER_Prob, COMBO_NUMBER_ProbMax, LOW_HEALTH_Prob, LOW_HEALTH_ProbMax,
            FULL_ENERGY_Prob, FULL_ENERGY_ProbMax, PIN_BREAK_Prob, PIN_BREAK_ProbMax, SUBMISSION_SUCCESS_Prob,
            SUBMISSION_SUCCESS_ProbMax, TAUNT_SUCCESS_Prob, TAUNT_SUCCESS_ProbMax, PARRY_SUCCESS_Prob,
            PARRY_SUCCESS_ProbMax, DODGE_SUCCESS_Prob, DODGE_SUCCESS_ProbMax, PASSIVE_Prob, PASSIVE_ProbMax,
            HIT_SUCCESS_Prob, HIT_SUCCESS_ProbMax, SPECIFIC_MOVE_Prob, SPECIFIC_MOVE_ProbMax, CRITICAL_HIT_SUCCESS_Prob,
            CRITICAL_HIT_SUCCESS_ProbMax, INIT_ALL_Prob, INIT_ALL_ProbMax, INIT_CHARGE_Prob, INIT_CHARGE_ProbMax,
            INIT_SHARED_SP_Prob, INIT_SHARED_SP_ProbMax, INIT_SIGNATURE_Prob, INIT_SIGNATURE_ProbMax,
            INIT_SUBMISSION_Prob, INIT_SUBMISSION_ProbMax, ABILITY_ALL_Prob, ABILITY_ALL_ProbMax, ABILITY_BUFF_Prob,
            ABILITY_BUFF_ProbMax, ABILITY_DEBUFF_Prob, ABILITY_DEBUFF_ProbMax, NODQ_SUCCESS_Prob, NODQ_SUCCESS_ProbMax,
            TAG_SUCCESS_Prob, TAG_SUCCESS_ProbMax, BIG_DAMAGE_Prob, BIG_DAMAGE_ProbMax, START_MATCH_Prob,
            START_MATCH_ProbMax, START_MATCH_LOWHEALTH_Prob, START_MATCH_LOWHEALTH_ProbMax, TIME_INTERVAL_Prob,
            TIME_INTERVAL_ProbMax, SUPER_SUCCESS_Prob, SUPER_SUCCESS_ProbMax, DASH_BACK_Prob, DASH_BACK_ProbMax,
            T2T_MISS_Prob, T2T_MISS_ProbMax, CHARGE_MISS_Prob, CHARGE_MISS_ProbMax, SHARED_SP_MISS_Prob,
            SHARED_SP_MISS_ProbMax, SIGNATURE_MISS_Prob, SIGNATURE_MISS_ProbMax, START_CHAR_RARITY_Prob,
            START_CHAR_RARITY_ProbMax, START_CHAR_SHOW_Prob, START_CHAR_SHOW_ProbMax, START_CHAR_CLASS_Prob,
            START_CHAR_CLASS_ProbMax, ABILITY_PIN_EARLY_THRESHOLD, ABILITY_START_LOWHEALTH_THRESHOLD,
            ABILITY_BIG_DAMAGE_THRESHOLD, ABILITY_TIME_INTERVAL, ABILITY_NON_FOCUS_DAMAGE, PIN_ABILITY_DURATION_EXT);
}

void TEAM_MANAGER_DATA::Describe(Fields& f)
{
    MEMBERS(f, POWERSTAT_COMBO_ACTION_COUNT_LIMIT, m_TeamManagerCollectionSet);
}

void CHAR_DATA::Describe(Fields& f)
{
    MEMBERS(f, OVERDRIVE_LEVEL_PERCENT, MAX_OVERDRIVE_COUNT, MAX_OVERDRIVE_ITEM_COUNT, MAX_SMASH_SKILL_PER_CHAR,
            MAX_STEAL_SKILL_PER_CHAR, MAX_FREE_AGENT_PER_CHAR);
}

void CHARACTER_SETUP_DATA::Describe(Fields& f) { MEMBERS(f, m_characterScaleFactor); }

/// Lists the numbers for moves. If the tables lack WINDOW_DURATION_TIME, the seconds in which players can react, it
/// keeps its default of one second, since 0 would leave no time.
void MOVE_DATA::Describe(Fields& f) { MEMBERS(f, WINDOW_DURATION_TIME, LOOP_OVERLAP_FRAMES); }

void TEAM_CONSTANTS::Describe(Fields& f)
{
    // The weights exist twice, the second time with _opp, so a new rarity needs an entry in both
    // sets. A new difficulty needs three entries: a targetRating factor and the Min and Max of its
    // tRatingStory multiplier.
    MEMBERS(f, m_Wt_TeamRating_Star1, m_Wt_TeamRating_Star2, m_Wt_TeamRating_Star3, m_Wt_TeamRating_Star4,
            m_Wt_TeamRating_Star5, m_Wt_TeamRating_Star6, m_Wt_TeamRating_Star7, m_Wt_TeamRating_Hero,
            m_Wt_TeamRating_Rising, m_Wt_TeamRating_Star1_opp, m_Wt_TeamRating_Star2_opp, m_Wt_TeamRating_Star3_opp,
            m_Wt_TeamRating_Star4_opp, m_Wt_TeamRating_Star5_opp, m_Wt_TeamRating_Star6_opp, m_Wt_TeamRating_Star7_opp,
            m_Wt_TeamRating_Hero_opp, m_Wt_TeamRating_Rising_opp, targetRatingEasyFactor, targetRatingMedFactor,
            targetRatingHardFactor, targetRatingInsaneFactor, targetRatingEpicFactor, targetRatingLegendaryFactor,
            targetRatingUndisputedFactor, targetRatingNumTop, useNewTargetRating, tRatingStoryEasyMultiplierMin,
            tRatingStoryEasyMultiplierMax, tRatingStoryMediumMultiplierMin, tRatingStoryMediumMultiplierMax,
            tRatingStoryHardMultiplierMin, tRatingStoryHardMultiplierMax, tRatingStoryInsaneMultiplierMin,
            tRatingStoryInsaneMultiplierMax, tRatingStoryEpicMultiplierMin, tRatingStoryEpicMultiplierMax,
            tRatingStoryLegendaryMultiplierMin, tRatingStoryLegendaryMultiplierMax, tRatingStoryUndisputedMultiplierMin,
            tRatingStoryUndisputedMultiplierMax, meterRatingConstant, meterHealthConstant);
}

void CLASS_BONUS_CONFIG::Describe(Fields& f) { MEMBERS(f, PositiveBonus, NegativeBonus); }

void UPGRADE_DATA::Describe(Fields& f)
{
    // Each tier is a member of its own and not an element of a list, so the file can't add a sixth
    // tier without a change to the struct and to this line.
    MEMBERS(f, LEVEL_UP_COST_FACTOR, LEVEL_UP_COST_FACTOR_TIER_1, LEVEL_UP_COST_FACTOR_TIER_2,
            LEVEL_UP_COST_FACTOR_TIER_3, LEVEL_UP_COST_FACTOR_TIER_4, LEVEL_UP_COST_FACTOR_TIER_5);
}

void MGR_UPGRADE_DATA::Describe(Fields& f)
{
    MEMBERS(f, CONTRACT_COST_TIER_L, CONTRACT_COST_TIER_XL, CONTRACT_COST_TIER_XXL, CONTRACT_COST_TIER_3XL,
            CONTRACT_COST_TIER_4XL);
}

// The cost is given for one talent point and counts in ResetCurrency, so a change of the currency
// usually calls for a new amount too.
void TALENT_TREE_DATA::Describe(Fields& f) { MEMBERS(f, ResetCurrency, ResetCostPerTalentPoint); }
