/*
 * Gives a Fields object the members of each mode's settings, one Describe per struct. The structs
 * hold plain data with defaults, and nothing is computed or checked here. C++ doesn't list a
 * struct's members by itself, so a member that is added to a struct must also be added to its list
 * here, or Fields won't learn of it.
 */
#include "core/balancing/ModeVariables.h"

#include "engine/base/Fields.h"

void PVE_MODE_CONFIG::Describe(Fields& f)
{
    // This Describe hides the one inherited from ReplayRules, so the base must be called by name.
    // Without the call, the strength ranges and replay limits of events would be left out.
    ReplayRules::Describe(f);
    MEMBERS(f, MediumLevelRequirement, HardLevelRequirement, InsaneLevelRequirement, EpicLevelRequirement,
            LegendaryLevelRequirement, UndisputedLevelRequirement, RatingWarningPopupMulti);
}

void ProgressionShardsFightRewards::Describe(Fields& f)
{
    // Each pair of mode and difficulty has a number of its own, so a new difficulty needs three
    // more members: story, event and alliance.
    MEMBERS(f, StoryModeShardsEasy, EventModeShardsEasy, StoryModeShardsMedium, EventModeShardsMedium,
            StoryModeShardsHard, EventModeShardsHard, StoryModeShardsInsane, EventModeShardsInsane, StoryModeShardsEpic,
            EventModeShardsEpic, StoryModeShardsLegendary, EventModeShardsLegendary, StoryModeShardsUndisputed,
            EventModeShardsUndisputed, AllianceModeShardsEasy, AllianceModeShardsMedium, AllianceModeShardsHard,
            AllianceModeShardsInsane, AllianceModeShardsEpic, AllianceModeShardsLegendary,
            AllianceModeShardsUndisputed);
}

// Serves both StoryModeBeltBonusConfig and PvEBeltBonusConfig in GameVariables, so a change here
// affects both.
void BELT_BONUS_CONFIG::Describe(Fields& f) { MEMBERS(f, Multiplier, ActiveDuration); }

void VH_DATA::Describe(Fields& f)
{
    MEMBERS(f, SelectionPhaseStartPNTimerHrs, SelectionPhaseStartedPNTimerHrs, SelectionPhaseEndPNTimerHrs,
            SemiFinalPhasePNTimerHrs, QuaterFinalPhasePNTimerHrs, FinalPhasePNTimerHrs, ResultPhasePNTimerHrs);
}

void RTG_DATA::Describe(Fields& f) { MEMBERS(f, EventDuration, EventEndPNTimer_1, EventEndPNTimer_2); }

void STORY_MODE_CARD_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, m_DefaultStoryCardUrl, m_UnavailableCardUrl, m_ExtendedStoryCardUrlList);
}

void LOCAL_MULTIPLAYER_CONFIG::Describe(Fields& f) { MEMBERS(f, WifiEnabled, BluetoothEnabled); }

void TUTORIAL_DATA::Describe(Fields& f)
{
    MEMBERS(f, TutorialChar_1, Tutorial_CharRarity_1, Tutorial_CostType, Tutorial_CostAmt, Tutorial_CostType2,
            Tutorial_CostAmt2, SkipFtue, Tutorial_BlockCount);
}

void COHORT_DATA::Describe(Fields& f)
{
    MEMBERS(f, SpendingMin, SpendingMax, LevelMin, LevelMax, PlayerSpenderType, RewardDataFileName);
}

// The four calendars are separate lists of COHORT_DATA, whose own Describe names the fields of one
// entry.
void DAILY_REWARD_COHORT::Describe(Fields& f) { MEMBERS(f, Week, Month, Holiday, Beginner); }

void VUD_Variable::Describe(Fields& f)
{
    MEMBERS(f, VudABgroup, VudABOfferGroup, VudFTUELootCase1, VudFTUELootCase2, VudLocalizationCSV, VudStorySlotData,
            VudPVPSlotData, VudPVESlotData, VudAllianceSlotData, VudCampaignSlotData);
}
