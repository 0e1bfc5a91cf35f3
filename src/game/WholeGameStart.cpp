// From the first frame to the menu: the managers, the tables, the save, and at last the player.
#include "backend/LeagueSource.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/BootTimeline.h"
#include "determinism/tables/FightContent.h"
#include "engine/data/Texts.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Time.h"
#include "fight/ai/agents/MLUtility.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/TutorialManager.h"
#include "fight/teams/TagManager.h"
#include "game/LoadingTimer.h"
#include "game/LocalRewardPush.h"
#include "game/OnlineTexts.h"
#include "game/RateUsManager.h"
#include "game/RemoteSwitches.h"
#include "game/SaveSections.h"
#include "game/WholeGame.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/events/RoadToGloryLeagues.h"
#include "modes/quests/AchivementManager.h"
#include "modes/quests/CollectionManager.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "modes/story/StoryModeManager.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/VersusMode.h"
#include "online/AsyncGameManager.h"
#include "online/AsyncMatchMaking.h"
#include "online/SavedCloudPref.h"
#include "player/LocalPushNotificationManager.h"
#include "player/PlayerData.h"
#include "player/ads/AdBreaks.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/profile/PlayerProfileData.h"
#include "player/profile/SummaryData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/PendingRewards.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/GameSettingsData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentTreeManager.h"
#include "roster/teams/TeamSystem.h"
#include "screens/home/HomeGreetings.h"
#include "screens/promotions/PromotionEvent.h"
#include "services/analytics/QVAnalytics.h"
#include "services/analytics/Reports.h"
#include "services/liveops/QVInternetConnection.h"
#include "services/platform/Device.h"
#include "services/pricing/PricingPlugin.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/remotedata/QVCurrencyUtil.h"
#include "services/remotedata/QVPluginsManager.h"
#include "services/scoring/OssineScoringRunner.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/QVOssineManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventSetUp.h"
#include "social/season/AllianceBoostManager.h"
#include "social/season/AllianceMilestones.h"
#include "social/season/AlliancePlaces.h"
#include "social/season/AllianceSeason.h"
#include "social/war/AllianceWarManager.h"
#include "ui/framework/UIManager.h"

/// Notes in the save which wrestlers are fighting. It is written at once, since the game may be closed at any moment
/// during the fight.
static void StoreFighters()
{
    const bool counts = ModeProgression::current && !FightPause::IsShared() &&
                        TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    UnFinishedFightData& fight = PlayerProgressionData::Current().m_unFinishedFightData;
    if (!RemoteSwitches::Get().EnableInjureCharacteronForceQuit || !counts || fight.RelaunchingFromForceKilled) return;
    const TagTeam& team = *TagManager::Current().m_playerTagTeam;
    for (int i = 0; i < team.GetSize(); ++i) {
        const CharacterDetails& fighter = *team.GetPlayerDetails(i);
        fight.AddSquad({.ID = fighter.m_eNames, .Rarity = fighter.m_characterRarity}, GameManager::Mode());
    }
    GameManager::Manager<PlayerSaveData>()->Save(true, false, true);
}

/// Makes new managers. They are started later, in `Initialize`.
void WholeGame::InitBasicManagers()
{
    m_listening.Add(PluginsManager::onDeepLinkActivated, this,
                    [this](const std::string& link) { m_DeepLinkingUrl = link; });
    // while this starts, the function above may be called with the link by which the game was opened
    QVPluginsManager::Initialize();
    QVAnalytics::Initialize();
    QVCurrencyUtil::Initialize({});
    m_state = m_statePrev = eGameState::NULL_;
    IsLocalProfile = false;
    AsyncGameManager::localUserName.clear();
    RemoteSwitches::Get() = {};
    Make<TagManager>();
    Make<Warehouse>();
    Make<PlayerData>();
    Make<PlayerProfileData>();
    Make<SavedCloudPref>();
    Make<PlayerInbox>();
    Make<PendingRewards>();
    Make<RewardLedger>();
    Make<PlayerProgressionData>();
    Make<StoryModeManager>();
    Make<StoreDataManager>();
    Make<TimedEventsManager>();
    Make<EventManager>(Make<LeagueSource>());
    Make<QuestCallbackManager>();
    Make<DailyQuestManager>();
    Make<PlayerTeamSystem>();
    Make<QuestSystemManager>();
    Make<CollectionManager>();
    Make<AchivementManager>();
    Make<RoadToGloryLeagues>();
    Make<GameSettingsData>();
    Make<TutorialProgressionData>();
    RateUsManager& rating = Make<RateUsManager>();
    Make<LocalPushNotificationManager>();
    Make<VersusMode>();
    Make<FoundOpponents>();
    Make<PvPRivalProgressionData>();
    Make<TalentTreeManager>();
    Make<PlayerSaveData>(SaveSections(), [] { return SummaryData::PackPlayerData(PlayerData::Current()); });
    Object().GetOrAdd<MLUtility>();
    Object().GetOrAdd<AsyncMatchMaking>();
    Object().GetOrAdd<AllianceManager>();
    Object().GetOrAdd<AllianceWarManager>();
    Object().GetOrAdd<AllianceEventSetUp>();
    Make<AllianceBoostManager>();
    Make<AllianceSeason>();
    Make<AllianceMilestones>();
    Make<AlliancePlaces>();
    Make<PromotionEvent>();
    Make<AdBreaks>();
    LocalRewardPush& gifts = Make<LocalRewardPush>();
    QVOssineManager& starterPack = Make<QVOssineManager>();
    m_listening.Add(OnGameInitializationCompleted, this, [this, &gifts, &starterPack] {
        gifts.CheckForRewardAvailability();
        starterPack.Initialize(Object().GetOrAdd<OssineScoringRunner>());
    });
    m_listening.Add(LevelManager::OnMatchEnded, this, [this](double seconds, bool isWon) {
        OssineScoringRunner* runner = Get<OssineScoringRunner>();
        if (runner && runner->ActivityTracker) runner->ActivityTracker->OnMatchEnded(seconds, isWon);
    });
    m_listening.Add(LevelManager::OnMatchEnded, this, [&rating](double, bool isWon) {
        PlayerPrefsManager::SetInt("HasFought", 1);
        HomeGreetings::hasJustLost = !isWon;
        // a player who has given up wants to choose what comes next, not to read news
        const LevelManager* level = LevelManager::_instance.Get();
        HomeGreetings::mayInterrupt = !level || !level->m_fightQuit;
        rating.CountFight();
    });
    m_listening.Add(LevelManager::OnFightStart, this, StoreFighters);
    m_listening.Add(LevelManager::OnMatchEnded, this,
                    [](double, bool) { PlayerProgressionData::Current().m_unFinishedFightData.ResetSquad(); });
    m_listening.Add(HomeGreetings::OnQuiet, this, [&rating] { rating.AttemptShowPopup(); });
}

Routine WholeGame::MyStart()
{
    if (Manager<PlayerSaveData>()->LeavesAllToLaterVersion()) co_return;
    co_await LoadRemoteData();
    co_await LoadTables();
    co_await Manager<PlayerSaveData>()->Load();
    BootTimeline::Mark("save_loaded");
    Initialize();
    Reports::Record("OnGameLoadingQVComplete", {{"seconds", LoadingTimer::Lap()}});
    AttemptChangeState(eGameState::INITIALIZATION, false);
}

/// Loads the server's data for the game. What arrives too late is used at the next start.
Routine WholeGame::LoadRemoteData()
{
    struct Flags
    {
        bool hasVariables = false, hasPrices = false;
    };
    auto flags = std::make_shared<Flags>();
    BootTimeline::Mark("game_balancing:start");
    GameBalancingPlugin::Initialize(
        Text::Replace(Texts::Language(), " ", ""), false, [flags] { flags->hasVariables = true; }, false);
    if (!flags->hasVariables) co_await Until([flags] { return flags->hasVariables; });
    BootTimeline::Mark("game_balancing_done");

    constexpr int longestWaitForPrices = 20;
    PricingPlugin::RefreshPricingItems([flags] { flags->hasPrices = true; }, longestWaitForPrices);
    co_await WaitForUpdate();
    m_bFirstLaunch = PlayerPrefsManager::GetInt("first") == 0;
    PlayerPrefsManager::SetInt("first", 1);
    RemoteSwitches::Get().ReadFirst();
    RemoteSwitches::Get().ReadBeforeSave();

    QVInternetConnection::StartInternetMonitoring();
    m_watchesConnection = true;
    if (!IsNetworkConnected()) co_await Until(IsNetworkConnected);
    double latest =
        Time::RealSinceStart() +
        Text::ToDouble(PluginsManager::GetVariableValue("TIME_TO_WAIT_FOR_REQUIRED_FILES_IN_SEC")).value_or(5.0);
    auto hasFiles = [latest] {
        return GameBalancingPlugin::IsAllRequiredFilesDownload() || !GameBalancingPlugin::IsDownloading() ||
               Time::RealSinceStart() >= latest;
    };
    if (!hasFiles()) co_await Until(hasFiles);
    BootTimeline::Mark("required_files_wait_done");
    if (!flags->hasPrices) co_await Until([flags] { return flags->hasPrices; });
    BootTimeline::Mark("pricing_done");
    QV_Part_2();
}

Routine WholeGame::LoadTables()
{
    GameVariables& variables = GameVariables::Instance();
    variables.Load();
    std::string managers = PluginsManager::GetVariableValue("TEAM_MANAGER_COLLECTION_SET");
    if (!managers.empty()) variables.TeamManagerData.m_TeamManagerCollectionSet = managers;
    BootTimeline::Mark("localization:start");
    OnlineTexts::Load();
    BootTimeline::Mark("localization_done");
    co_await Manager<Warehouse>()->Initialiaze();
    co_await ItemTables::Current().Initialize();
    co_await Manager<StoreDataManager>()->Initialize();
    PlayerData& player = PlayerData::Current();
    player.m_wallet.Initialize();
    player.m_teamSystem->InitializeTeamSystem();
    player.m_ShardCompletionMgr.Initialize();
    BootTimeline::Mark("warehouse_store_done");
}

/// The modes that are open at the given level. Used if the save lacks the list of modes, as restored saves may.
static const char* ModesOpenAt(int level)
{
    constexpr int versusAndEvents = 5, versus = 3;
    return level >= versusAndEvents ? ";4;2;" : level >= versus ? ";4;" : "";
}

/// Removes the teams for rivals if the player's level is too low for rivals. A restored save may contain such teams.
static void ClearTeamsOfRivals(PlayerData& player)
{
    if (player.m_XpLevels.m_CurrentXpLevel >= GameVariables::Instance().m_PvP_Rivals_Config.LevelRequirement) return;
    for (eGameMode mode : {eGameMode::PVP_DEFENSE, eGameMode::PVP_RIVAL})
        player.m_teamSystem->GetTeam(mode)->ResetAllPlayerSelections();
}

/// Marks the lessons as finished for players who have played before, but whose save has lost that information.
static void MarkKnownLessons()
{
    auto& tutorials = *GameManager::Manager<TutorialProgressionData>();
    const PlayerData& player = PlayerData::Current();
    const bool hasPlayed = player.m_XpLevels.m_CurrentTotalXp > 0 || !player.m_ownedCharacters.empty();
    if (!TutorialManager::teaches || (hasPlayed && !tutorials.IsKnown())) tutorials.SetTutorialCompleteAll();
}

static void ReportLaunch(const PlayerData& player, bool isUpdated)
{
    if (isUpdated) Reports::Record("OnUpdateFirstLaunch");
    if (isUpdated || player.m_buildVersion.empty()) Reports::Record("OnUpdateFirstLaunch_Language");
    if (!player.m_ownedCharacters.empty()) Reports::Record("OnPlayerInfo");
    Reports::Record("OnHealKits");
    Reports::Record("OnReviveKits");
}

/// Called once the save is loaded; sets up everything that depends on it.
void WholeGame::Initialize()
{
    PlayerData& player = PlayerData::Current();
    StoreLastDayOfPlay();
    player.Initialiaze();
    MarkKnownLessons();
    PlayerInbox::Current().Begin();
    PlayerTeamSystem::Current().Begin();
    StoryModeManager::Current().Begin();
    LeagueSource::Current().calendar.Load();
    RoadToGloryLeagues::Current().AddLeagues(LeagueSource::Current(), TimeInSeconds());
    // must run before the next line, which reports the player's places in events that have ended
    CollectionManager::Current().Begin();
    EventManager::Current().Update(TimeInSeconds());
    EventManager::Current().ClearCachedExpiredEventSaveData(LastDayOfPlay());
    PlayerProgressionData::Current().m_PvPProgressionData.m_EventSpecificDataHandler.UpdateEventSpecificDataList(
        LastDayOfPlay());
    ClearTeamsOfRivals(player);
    if (ModesUnlocked.empty()) ModesUnlocked = ModesOpenAt(player.m_XpLevels.m_CurrentXpLevel);
    player.m_inventory->m_ItemsInventory.m_LootCases.SetTimedGacha();
    QV_DailyReward::Reload();
    DailyQuestManager::Current().Begin();
    QuestSystemManager::Current().Update();
    AchivementManager::Current().Begin();
    // reads the files into the system's cache, so that fights needn't wait for a slow disk
    ThreadPool::Run([] { FightContent::Get(); });
    BootTimeline::Mark("after_save_init_done");
    ReportLaunch(player, m_updateVersionLaunch);
    player.m_buildVersion = Device::BuildVersion();
    ++player.m_sessionCount;
    Reports::Record("OnStashBalance");
    Reports::Record("OnCharacter_In_Deck");
    m_countryCode = QVCountryUtil::GetCountryCode();
    if (!m_countryCode.empty()) player.m_countryCode = m_countryCode;
    GameSettingsData::Current().Load();
    Manager<LocalPushNotificationManager>()->LoadConfig();
    RemoteSwitches::Get().ReadBeforeMenu();
    if (m_updateVersionLaunch) RateUsManager::DeletePrefs();
    Manager<RateUsManager>()->Load();
    Manager<RateUsManager>()->UpdateBackendVars();
}
