// What the game's makers can switch and tune from outside: read from the remote variables while the game starts, and
// the same until its next start.
//
//     if (RemoteSwitches::Get().IsNewResultsEnabled) ...
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct RemoteSwitches
{
    static RemoteSwitches& Get();

    // --- Read first

    bool CheckInternetInGame = false;
    bool CheckInternetOnFightEnd = false;
    int LocalSaveCounter = 0; // how many changes may wait until the save is written
    bool LoadingTipsActive = true;
    bool IsCompletionRewardCallback = false;
    int StashInventoryClearLimit = 999'999;
    int64_t EventsRefreshIntervalSec = 120;

    // --- Read before the save is loaded

    bool BlockGameQVA = true; // switches off the reports of lessons; the next member switches off nearly all reports
    bool BlockAllQVA = false;
    bool IsDevToDevEnabled = true;
    bool IsDailyQuestDisabled = false;

    // --- Read before the menu

    int LootDropRatesEnabled = 0; // 1: the game shows how likely the contents of loot cases are
    int LocalDummyBotsInVS = 1;
    int VXTempSessionEnabled = 1;
    int GachaPityCount = 10;
    int LootOpenAllCount = 10;
    // the game looks for new tables if it has slept for more minutes than this in the menu; 0 or less: never
    int MinutesToBalancingCheck = 1;
    int MinutesToLeagueCheck = 1;
    bool IsHintChatStatusEnabled = false;
    bool IsHintServerErrorEnabled = false;
    bool LoadingTextCenter = false;
    std::string LoadingImageURL;
    int TrackNewsFeedID = -1;
    bool IsPremiumConversionEnabled = false;
    bool IsSharedConversionEnabled = false;
    bool IsSharedKeyToPremiumConversionEnabled = false;
    bool BlockAllianceMode = false;
    bool WaitForScoreResponse = false;
    int WaitForScoreResponseRetryCount = 1;
    bool EnabledDeveloperQVA = true;
    int TickerDuration = 30; // seconds between two messages of the ticker, which tells what other players have won
    bool TickerEnabled = false;
    // how the price for ending a wrestler's rest early is counted: true: for the whole rest; false: for its remaining
    // minutes
    bool PvPExhaustDisabled = false;
    bool AllianceExhaustDisabled = false;
    bool EnableInjureCharacteronForceQuit = false;
    int ForceQuitExhaustionPercentagePVP = 50;
    int ForceQuitHealthPercentage = 50;
    bool ShowStoryComingSoon = false;
    bool DisableAllianceCoolDown = true;
    bool ShowVipPoints = false;
    bool HideAllianceResultPopup = false;
    int LaunchPromoPopupCount = 5;
    int LaunchVipPopupLevel = 3;
    bool EnableCampaignEvent = true;
    bool IsMLAgentsEnabled = true;
    bool IsProfileIconEditEnabled = false;
    // whether all menus, and the big screen behind them, use the colours for special occasions (ThemeSpecial)
    bool IsSpecialThemeEnabled = false;
    bool IsBeginnerCalendarEnabled = false;
    bool IsBeginnerQuestEnabled = false;
    int MonthlyCalenderStartDelay = -1;
    bool LowHealthStunEnergyGain = false;
    std::string PvP_1v1MLConfig;
    bool IsNewResultsEnabled = true;
    int VersionUpdateString = 0; // the newest version, in the format of GameManager::CurrentVersion
    bool IsVHLBEnabledInResults = false;
    bool IsVHWonLostTextEnabled = true;
    bool IsVHComingSoonEnabled = true;
    bool IsCoopEventChatEnabled = true;         // whether the chat is shown beside the maps of alliance events
    bool AllianceEnergyPurchaseEnabled = false; // whether energy for alliance events is sold where it is displayed
    bool IsRTGEventTitleEnabled = false;

    void ReadFirst();
    void ReadBeforeSave();
    void ReadBeforeMenu();
};
