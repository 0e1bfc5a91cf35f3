// All numbers for the game's balance. They ship with the game, and a file from the server can replace them.
#pragma once

#include "core/balancing/ABILITY_VARIABLES.h"
#include "core/balancing/AllianceVariables.h"
#include "core/balancing/CARD_DAMAGE_DATA.h"
#include "core/balancing/CoolDownVariables.h"
#include "core/balancing/EPISODE_AI_CONFIG.h"
#include "core/balancing/GAMEPLAY_VARIABLES.h"
#include "core/balancing/ModeVariables.h"
#include "core/balancing/PlayerVariables.h"
#include "core/balancing/StatBoost.h"
#include "core/balancing/TEAM_CONSTANTS.h"
#include "core/balancing/VersusVariables.h"
#include "core/balancing/WalletVariables.h"

#include <string>

struct TEAM_MANAGER_DATA
{
    int POWERSTAT_COMBO_ACTION_COUNT_LIMIT = 5;
    std::string m_TeamManagerCollectionSet;

    void Describe(Fields& f);
};

struct CHAR_DATA
{
    float OVERDRIVE_LEVEL_PERCENT = 2.0f;
    int MAX_OVERDRIVE_COUNT = 50;
    int MAX_OVERDRIVE_ITEM_COUNT = 10;
    int MAX_SMASH_SKILL_PER_CHAR = 10;
    int MAX_STEAL_SKILL_PER_CHAR = 10;
    int MAX_FREE_AGENT_PER_CHAR = 1;

    void Describe(Fields& f);
};

struct CHARACTER_SETUP_DATA
{
    float m_characterScaleFactor = 1.0f;

    void Describe(Fields& f);
};

struct MOVE_DATA
{
    float WINDOW_DURATION_TIME = 1.0f;
    int LOOP_OVERLAP_FRAMES = 0;

    void Describe(Fields& f);
};

/// Bonuses of a character whose class is strong or weak against the opponent's.
struct CLASS_BONUS_CONFIG
{
    StatBoost PositiveBonus;
    StatBoost NegativeBonus;

    void Describe(Fields& f);
};

/// Factors on the price of raising a wrestler's level with a material. Materials of the wrestler's own class have a
/// factor for each tier of material; all others have the first factor.
struct UPGRADE_DATA
{
    float LEVEL_UP_COST_FACTOR = 1.5f;
    float LEVEL_UP_COST_FACTOR_TIER_1 = 1.1f;
    float LEVEL_UP_COST_FACTOR_TIER_2 = 1.1f;
    float LEVEL_UP_COST_FACTOR_TIER_3 = 1.1f;
    float LEVEL_UP_COST_FACTOR_TIER_4 = 1.1f;
    float LEVEL_UP_COST_FACTOR_TIER_5 = 1.1f;

    void Describe(Fields& f);
};

struct MGR_UPGRADE_DATA
{
    float CONTRACT_COST_TIER_L = 1.1f;
    float CONTRACT_COST_TIER_XL = 1.1f;
    float CONTRACT_COST_TIER_XXL = 1.1f;
    float CONTRACT_COST_TIER_3XL = 1.1f;
    float CONTRACT_COST_TIER_4XL = 1.1f;

    void Describe(Fields& f);
};

struct TALENT_TREE_DATA
{
    int ResetCurrency = 13; // currency for resetting the talent tree, as a number of eCurrency
    int ResetCostPerTalentPoint = 100;

    void Describe(Fields& f);
};

class GameVariables
{
public:
    static GameVariables& Instance();
    /// Reads the remote file once, at the game's start. Values that it lacks keep their defaults.
    void Load();

    TEAM_MANAGER_DATA TeamManagerData;
    CHAR_DATA CharData;
    MOVE_DATA MoveData;
    GAMEPLAY_VARIABLES GameplayVariables;
    CARD_DAMAGE_DATA CardDamageVariables;
    ABILITY_VARIABLES AbilityVariables;
    CHARACTER_SETUP_DATA CharacterSetupData;
    TEAM_CONSTANTS TeamConstants;
    CLASS_BONUS_CONFIG ClassBonusConfig;
    UPGRADE_DATA CharUpgradeData;
    MGR_UPGRADE_DATA MgrUpgradeData;
    TALENT_TREE_DATA m_TALENT_TREE_DATA;

    // Numbers for the player's money, energy and levels
    WALLET_DATA PlayerWallet;
    // the most energy that a player can have, by the player's level, ascending
    std::vector<PLAYER_ENERGY> m_PlayerEnergy;
    int EnergyFillingTimeInSec = 180; // seconds until the player gets one unit of energy
    int AllianceEnergyFillingTimeInSec = 90;
    SeasonPassVariable m_SeasonPassVariable;
    VIP_PASS m_VipPassData;
    FreeAgentConfigData m_FreeAgentConfigData;
    int64_t StashItemExpiryTimeInMins = 43'200;
    std::vector<int> GachaCharacterReceivedStarRatingIndex = std::vector<int>(5);
    SPECIAL_CURRENCY m_SpecialCurrency, m_Special2Currency, m_Special3Currency, m_Special4Currency, m_Special5Currency,
        m_Special6Currency;
    DAILY_REWARD_COHORT DailyRewardCohort;
    TUTORIAL_DATA TutorialData;
    RateUsConfig m_RateUsConfig;
    VUD_Variable m_VUD_Variable;
    bool m_StarterPackOssineScoreAB = false;
    APICalculation Calculation;
    // 1: if a new file with the balance arrives, the player is asked before the game restarts with it
    int ShowGameBalancingFilePopup = 1;

    // Player levels at which modes open
    int PvEEventUnlockLevel = 3;
    int VersusUnlockLevel = 4;
    int AllianceUnlockLevel = 5;
    int VHUnlockLevel = 8;
    int ChallengesUnlockLevel = 15;

    // Numbers for the game's modes
    PVE_MODE_CONFIG PvEModeConfig;
    STORY_MODE_CONFIG StoryModeConfig;
    STORY_MODE_CARD_CONFIG StoryModeCardConfig;
    BELT_BONUS_CONFIG StoryModeBeltBonusConfig, PvEBeltBonusConfig;
    ProgressionShardsFightRewards SecProgressionShardsFightRewards;
    VH_DATA m_VH_DATA;
    int VHFightButtonDisableTimerBeforePhaseChanges = 60;
    RTG_DATA m_RTG_DATA;
    LOCAL_MULTIPLAYER_CONFIG LocalMultiplayerConfig;

    // Numbers for versus fights
    PVP_CONFIG m_PvPConfig;
    PVP_1v1_CONFIG m_PvP_1v1_Config;
    PVP_TAG_CONFIG m_PvP_Tag_Config, m_PvP_Tag_Config_3v3, m_PvP_Tag_Config_Sponsored;
    PVP_RIVALS_CONFIG m_PvP_Rivals_Config;
    VERSUS_SQUAD VersusSquad;
    std::string m_PvPSingleModeBGName = "PvpBanner1v1";
    std::string m_PvPRivalModeBGName = "PveBannerBrawlerBg";

    // Numbers for alliances
    ALLIANCE_DATA m_allianceData;
    ALLIANCE_COOLDOWN_CONFIG m_AllianceCoolDownConfig;
    AllianceEvtScoreConfig m_AllianceEvtScoreConfig;
    AllianceBattleGroupsConstants m_AllianceBGConstants;
    // the remote file doesn't contain these numbers, so they always have their defaults
    AllianceWarConstants m_AllianceWarConstants;
    AllianceMultiplierConversionValue m_AllianceMultiplierConversionValue;
    TREASURY Treasury;

    void Describe(Fields& f);
};
