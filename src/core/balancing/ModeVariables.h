// What story, events and the other modes cost the player, and what they reward.
#pragma once

#include "core/balancing/ReplayRules.h"

#include <cstdint>
#include <string>
#include <vector>

class Fields;

struct PVE_MODE_CONFIG : ReplayRules
{
    int MediumLevelRequirement = 0;
    int HardLevelRequirement = 5;
    int InsaneLevelRequirement = 6;
    int EpicLevelRequirement = 7;
    int LegendaryLevelRequirement = 8;
    int UndisputedLevelRequirement = 8;
    float RatingWarningPopupMulti = 1.4f;

    void Describe(Fields& f);
};

struct ProgressionShardsFightRewards
{
    int StoryModeShardsEasy = 200;
    int EventModeShardsEasy = 200;
    int StoryModeShardsMedium = 200;
    int EventModeShardsMedium = 200;
    int StoryModeShardsHard = 200;
    int EventModeShardsHard = 200;
    int StoryModeShardsInsane = 200;
    int EventModeShardsInsane = 200;
    int StoryModeShardsEpic = 200;
    int EventModeShardsEpic = 200;
    int StoryModeShardsLegendary = 200;
    int EventModeShardsLegendary = 200;
    int StoryModeShardsUndisputed = 200;
    int EventModeShardsUndisputed = 200;
    int AllianceModeShardsEasy = 200;
    int AllianceModeShardsMedium = 200;
    int AllianceModeShardsHard = 200;
    int AllianceModeShardsInsane = 200;
    int AllianceModeShardsEpic = 200;
    int AllianceModeShardsLegendary = 200;
    int AllianceModeShardsUndisputed = 200;

    void Describe(Fields& f);
};

struct BELT_BONUS_CONFIG
{
    float Multiplier = 0.0f;
    int ActiveDuration = 0;

    void Describe(Fields& f);
};

struct VH_DATA
{
    float SelectionPhaseStartPNTimerHrs = 0.0f;
    float SelectionPhaseStartedPNTimerHrs = 0.0f;
    float SelectionPhaseEndPNTimerHrs = 0.0f;
    float SemiFinalPhasePNTimerHrs = 0.0f;
    float QuaterFinalPhasePNTimerHrs = 0.0f;
    float FinalPhasePNTimerHrs = 0.0f;
    float ResultPhasePNTimerHrs = 0.0f;

    void Describe(Fields& f);
};

struct RTG_DATA
{
    float EventDuration = 336.0f;
    float EventEndPNTimer_1 = 24.0f;
    float EventEndPNTimer_2 = 168.0f;

    void Describe(Fields& f);
};

/// Pictures of the story's cards.
struct STORY_MODE_CARD_CONFIG
{
    std::string m_DefaultStoryCardUrl;
    std::string m_UnavailableCardUrl;
    std::vector<std::string> m_ExtendedStoryCardUrlList;

    void Describe(Fields& f);
};

struct LOCAL_MULTIPLAYER_CONFIG
{
    bool WifiEnabled = true;
    bool BluetoothEnabled = false; // false, since desktops aren't linked by Bluetooth

    void Describe(Fields& f);
};

struct TUTORIAL_DATA
{
    int TutorialChar_1 = 6;        // a character of the first lessons, as a number of eCharacterNames
    int Tutorial_CharRarity_1 = 0; // that character's rarity, as a number of eRarity
    int Tutorial_CostType = 0;     // currency of a price in the first lessons, as a number of eCurrency
    int Tutorial_CostAmt = 50;
    int Tutorial_CostType2 = -1; // currency of a second price in the first lessons, as a number of eCurrency; -1: none
    int Tutorial_CostAmt2 = 0;
    bool SkipFtue = false;
    int Tutorial_BlockCount = 1;

    void Describe(Fields& f);
};

/// A group of players, and its calendar of rewards.
struct COHORT_DATA
{
    int SpendingMin = 0;
    int SpendingMax = 0;
    int LevelMin = 0;
    int LevelMax = 0;
    int PlayerSpenderType = 0; // how much the group's players spend, as a number of ePlayerSpendingType
    std::string RewardDataFileName;

    void Describe(Fields& f);
};

struct DAILY_REWARD_COHORT
{
    std::vector<COHORT_DATA> Week;
    std::vector<COHORT_DATA> Month;
    std::vector<COHORT_DATA> Holiday;
    std::vector<COHORT_DATA> Beginner;

    void Describe(Fields& f);
};

struct VUD_Variable
{
    int VudABgroup = 0;
    int VudABOfferGroup = 0;
    int VudFTUELootCase1 = 13;
    int VudFTUELootCase2 = 14;
    std::string VudLocalizationCSV;
    std::string VudStorySlotData;
    std::string VudPVPSlotData;
    std::string VudPVESlotData;
    std::string VudAllianceSlotData;
    std::string VudCampaignSlotData;

    void Describe(Fields& f);
};
