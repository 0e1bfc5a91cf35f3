#include "game/RemoteSwitches.h"

#include "game/GameManager.h"
#include "services/remotedata/PluginsManager.h"

RemoteSwitches& RemoteSwitches::Get()
{
    static RemoteSwitches& switches = *new RemoteSwitches;
    return switches;
}

/// Reads a remote switch: "1" is on, any other value off. Without a value, `isOn` stays as it is.
static void Read(const char* key, bool& isOn)
{
    std::string value = PluginsManager::GetVariableValue(key);
    if (!value.empty()) isOn = value == "1";
}
/// Reads a remote switch that is a number. `otherwise` is used if the value is missing or isn't a number.
static void ReadNumber(const char* key, bool& isOn, bool otherwise)
{
    isOn = GameBalancingPlugin::GetVariableValue(key, otherwise ? 1 : 0) == 1;
}
template <class T> static void ReadNumber(const char* key, T& number, T otherwise)
{
    number = GameBalancingPlugin::GetVariableValue(key, otherwise);
}
/// Reads whether something is blocked: 1 means yes, 0 no. Any other number changes nothing.
static void ReadBlock(const char* key, bool& isBlocked)
{
    std::string value = PluginsManager::GetVariableValue(key);
    int number = GameBalancingPlugin::GetVariableValue(key, 0);
    if (!value.empty() && (number == 0 || number == 1)) isBlocked = number == 1;
}

/// Reads all switches. Some things have none: the home screen always shows the current offers, rivals are part of each
/// game, a promotion always leads directly to its event, and the save always forgets events that ended long ago.
void RemoteSwitches::ReadFirst()
{
    Read("CHECK_INTERNET_IN_INGAME", CheckInternetInGame);
    Read("CHECK_INTERNET_ON_FIGHT_END", CheckInternetOnFightEnd);
    ReadNumber("LOCAL_SAVE_COUNTER", LocalSaveCounter, 0);
    Read("SHOW_LOADING_TEXT", LoadingTipsActive);
    IsCompletionRewardCallback = PluginsManager::GetVariableValue("PVE_EVENT_COMPLETION_REWARD_CALLBACK") == "1";
    ReadNumber("STASH_INVENTORY_CLEAR_LIMIT", StashInventoryClearLimit, 999'999);
    ReadNumber("EVENTS_REFRESH_INTERVAL_SEC", EventsRefreshIntervalSec, int64_t{120});
}

void RemoteSwitches::ReadBeforeSave()
{
    ReadBlock("BLOCK_GAMEPLAY_QVA", BlockGameQVA);
    ReadBlock("BLOCK_ALL_QVA", BlockAllQVA);
    ReadNumber("ZOZ_ENABLED", IsDevToDevEnabled, true);
    if (GameManager* game = GameManager::m_instance) Read("ENHANCEMENT_ADDITIVE", game->m_IsEnhancementAdditive);
    ReadNumber("DAILY_QUEST_DISABLED", IsDailyQuestDisabled, false);
    Read("INSTANTIATE_SO_FILE", GameManager::m_InstantiateSO);
}

void RemoteSwitches::ReadBeforeMenu()
{
    ReadNumber("LOOT_DROP_RATES_ACTIVE", LootDropRatesEnabled, 0);
    ReadNumber("LOCAL_DUMMY_BOTS_IN_VS", LocalDummyBotsInVS, 1);
    ReadNumber("VX_TEMP_SESSION_ENABLED", VXTempSessionEnabled, 1);
    ReadNumber("GACHA_PITY_COUNT", GachaPityCount, 10);
    ReadNumber("LOOT_OPEN_ALL_COUNT", LootOpenAllCount, 10);
    LootOpenAllCount = std::max(LootOpenAllCount, 1);
    ReadNumber("TIME_IN_MIN_TO_CHECK_BALANCING", MinutesToBalancingCheck, 1);
    ReadNumber("TIME_IN_MIN_TO_CHECK_RUNNING_LEAGUE", MinutesToLeagueCheck, 1);
    ReadNumber("HINT_CHAT_STATUS_ENABLED", IsHintChatStatusEnabled, false);
    ReadNumber("HINT_SERVER_ERROR_ENABLED", IsHintServerErrorEnabled, false);
    ReadNumber("CENTRE_LOADING_TEXT_ENABLE", LoadingTextCenter, false);
    LoadingImageURL = PluginsManager::GetVariableValue("DOWNLOAD_LOADING_IMAGE_URL");
    ReadNumber("TRACK_DISPLAY_NEWS_FEED_ID", TrackNewsFeedID, -1);
    ReadNumber("PREMIUM_CONVERSION_ENABLED", IsPremiumConversionEnabled, false);
    ReadNumber("SHARED_CONVERSION_ENABLED", IsSharedConversionEnabled, false);
    ReadNumber("SHAREDKEY_PREMIUM_CONVERSION_ENABLED", IsSharedKeyToPremiumConversionEnabled, false);
    ReadNumber("BLOCK_ALLIANCE_MODE", BlockAllianceMode, false);
    WaitForScoreResponse = false;
    Read("WAIT_FOR_SCORE_RESPONSE", WaitForScoreResponse);
    ReadNumber("SCORE_RESPONSE_RETRY_COUNT", WaitForScoreResponseRetryCount, 1);
    WaitForScoreResponseRetryCount = std::max(WaitForScoreResponseRetryCount, 1);
    ReadNumber("ENABLED_DEVELOPER_QVA", EnabledDeveloperQVA, true);
    ReadNumber("TICKER_DURATION_SEC", TickerDuration, 30);
    TickerEnabled = PluginsManager::GetVariableValue("ENABLE_TICKER") == "1" && TickerDuration != 0;
    ReadNumber("DISABLE_EXHAUST_COST_PER_MINUTE", PvPExhaustDisabled, false);
    ReadNumber("DISABLE_ALLIANCE_EXHAUST_COST_PER_MINUTE", AllianceExhaustDisabled, false);
    ReadNumber("INJURE_CHARACTER_ON_FORCE_CLOSE", EnableInjureCharacteronForceQuit, false);
    ReadNumber("FORCE_CLOSE_EXHAUST_PERCENTAGE_PVP", ForceQuitExhaustionPercentagePVP, 50);
    ReadNumber("FORCE_CLOSE_HEALTH_PERCENTAGE", ForceQuitHealthPercentage, 50);
    ReadNumber("SHOW_STORY_COMING_SOON", ShowStoryComingSoon, false);
    ReadNumber("DISABLED_ALLIANCE_COOLDOWN", DisableAllianceCoolDown, true);
    ReadNumber("SHOW_STORE_VIP_POINTS", ShowVipPoints, false);
    ReadNumber("HIDE_ALLIANCE_RESULT_POPUP", HideAllianceResultPopup, false);
    ReadNumber("LAUNCH_PROMO_OFFER_COUNT", LaunchPromoPopupCount, 5);
    ReadNumber("LAUNCH_VIP_POPUP_LEVEL", LaunchVipPopupLevel, 3);
    ReadNumber("ENABLE_CAMPAIGN_EVENT", EnableCampaignEvent, true);
    ReadNumber("ML_AGENTS_ENABLED", IsMLAgentsEnabled, true);
    ReadNumber("PROFILE_EDITICON_ENABLED", IsProfileIconEditEnabled, false);
    ReadNumber("SPECIAL_THEME_ENABLED", IsSpecialThemeEnabled, true);
    ReadNumber("ENABLE_BEGINNER_CALENDAR", IsBeginnerCalendarEnabled, false);
    ReadNumber("ENABLE_BEGINNER_QUEST", IsBeginnerQuestEnabled, false);
    ReadNumber("MONTHLY_CALENDER_START_DELAY", MonthlyCalenderStartDelay, 0);
    Read("LOW_HEALTH_STUN_ENERGY_GAIN", LowHealthStunEnergyGain);
    PvP_1v1MLConfig = PluginsManager::GetVariableValue("PVP_1V1_ML_CONFIG");
    ReadNumber("ENABLE_NEW_RESULTS", IsNewResultsEnabled, true);
    ReadNumber("CURRENT_GAME_VERSION", VersionUpdateString, GameManager::CurrentVersion);
    ReadNumber("ENABLE_VH_LB_IN_RESULTS", IsVHLBEnabledInResults, false);
    ReadNumber("ENABLE_VH_WON_LOST_TEXT", IsVHWonLostTextEnabled, true);
    // Off unless the server says otherwise: this version has the cage mode, so the mode's locked button shows the level
    // that opens it instead of "coming soon".
    ReadNumber("ENABLE_VH_COMING_SOON", IsVHComingSoonEnabled, false);
    // The server's variable ENTER_PROMO_DIRECT isn't read: news of a match between teams always lead to the versus
    // screen, which shows the match's card.
    ReadNumber("ENABLE_CHAT_CO_OP_EVENT", IsCoopEventChatEnabled, true);
    Read("ENABLE_SELL_ALLIANCE_ENERGY", AllianceEnergyPurchaseEnabled);
    ReadNumber("ENABLE_RTG_EVENT_TITLE", IsRTGEventTitleEnabled, false);
}
