// The login has ended: the player is known, and the menu may open.
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/BootTimeline.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/data/Text.h"
#include "game/LoadingTimer.h"
#include "game/LootConversions.h"
#include "game/RateUsManager.h"
#include "game/RemoteSwitches.h"
#include "game/WholeGame.h"
#include "game/assets/OnDemandAssets.h"
#include "items/kinds/eGachaSharedKeysType.h"
#include "items/kinds/eRarity.h"
#include "modes/events/EventManager.h"
#include "modes/quests/FirstWeek.h"
#include "player/GameStatsEvents.h"
#include "player/PlayerData.h"
#include "player/calendars/Beginning.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Reports.h"
#include "services/platform/Device.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/Till.h"
#include "ui/framework/UIManager.h"

void WholeGame::OnInitializationCompleted(bool isNewProfile)
{
    StartRoutine(DelayedOnInitializationCompleted(isNewProfile));
}

static void PayForUnfinishedFight()
{
    UnFinishedFightData& fight = PlayerProgressionData::Current().m_unFinishedFightData;
    if (RemoteSwitches::Get().EnableInjureCharacteronForceQuit)
        fight.UpdateCharactersForUnFinishedFights();
    else
        fight.Reset();
}

static void ReportBelongings()
{
    Reports::Record("OnGearSnapshot");
    Reports::Record("OnLootCaseSnapshot");
    Reports::Record("OnRankUpMaterials");
    const std::pair<const char*, eRarity> rare[] = {
        {"Superstar_Five", eRarity::STAR_5}, {"Superstar_Six", eRarity::STAR_6}, {"Superstar_Seven", eRarity::STAR_7}};
    for (const auto& [event, rarity] : rare) Reports::Record("OnSuperstars", {{"event", event}, {"rarity", rarity}});
    Reports::Record("OnTopZaruvEroze");
    for (const char* keys : {"STAR5_S_KEYS", "STAR6_S_KEYS", "STAR7_S_KEYS"})
        Reports::Record("SharedKeyQuantitySnapshot", {{"keys", *EnumFrom<eGachaSharedKeysType>(keys)}});
    Reports::Record("ManagerSnapshot");
    Reports::Record("TalentTreeCategory");
    Reports::Record("Talent_Balance");
}

/// Reports that the player's session has begun, once after each start of the program.
static void ReportSession()
{
    static bool hasTold = false;
    if (std::exchange(hasTold, true)) return;
    Reports::Record("OnGameLoadingVXComplete", {{"seconds", LoadingTimer::Lap()}});
    Reports::Record("OnSessionStart");
    Reports::Record("OnSessionStartBalances");
    ReportBelongings();
}

Routine WholeGame::DelayedOnInitializationCompleted(bool isNewProfile)
{
    if (UnpackSaveInProgress) co_await Until([this] { return !UnpackSaveInProgress; });
    if (IsInitializationComplete()) co_return;
    m_watchesConnection = false;
    if (QV_AsyncMultiplayer::IsTimerInitialized()) BootTimeline::Mark("server_time_ok");
    BootTimeline::Mark("server_login_chain_done");
    UIManager::SetInitializationComplete(true);
    AddFreeInitialCharacterToPlayer();
    ResolveTeamManagerCollectionSetAfterSaveLoad();
    PlayerData::Current().m_inventory->ValidateFromSeasonPassCollection();
    PlayerData::Current().m_teamSystem->UpdateUnLockKey();
    PayForUnfinishedFight();
    Till::UpdateSubscriptions();
    StoreLaunch(isNewProfile);
    ReportSession();
    if (m_bFirstLaunch)
        Reports::Record("FirstLaunchEventDebug",
                        {{"events", EventManager::Current().All().size()}, {"expired", 0}, {"time", TimeInSeconds()}});
    CheckAndUpdateCurrencySource();
    ConvertOldGoods();
    StartRoutine(OnDemandAssets::Download());
    OnGameInitializationCompleted();
    GameStatsEvents::ConfigureDelivery();
    Reports::Record("HomeClicksEvent");
    UpdateByClock(); // corrects times in the far future, which a wrong clock may have caused, before they are saved
    Manager<PlayerSaveData>()->Save(false, false, false);
}

/// If the device's clock has gone back, moves the day of installation back, too. The device also stores the original
/// day, since the clock may be corrected later.
static void CorrectInstallDay(PlayerData& player)
{
    constexpr const char* key = "INSTALLED_BEFORE_CLOCK_WENT_BACK";
    const auto seconds = [](const std::string& date) { return Text::ToInt64(date).value_or(0); };
    Beginning installed{seconds(player.m_intallDate), seconds(PlayerPrefsManager::GetString(key)),
                        seconds(player.m_LaunchDate)};
    if (!installed.CorrectByClock(GameManager::TimeInSeconds())) return;
    player.m_intallDate = std::to_string(installed.time);
    PlayerPrefsManager::SetString(key, std::to_string(installed.before));
}

void WholeGame::StoreLaunch(bool isNewProfile)
{
    std::string now = std::to_string(TimeInSeconds());
    if (isNewProfile || PlayerData::Current().m_intallDate.empty())
        PlayerData::Current().m_intallDate = now;
    else
        CorrectInstallDay(PlayerData::Current());
    m_prevLaunchDate = std::exchange(PlayerData::Current().m_LaunchDate, now);
    if (m_prevLaunchDate.empty()) m_prevLaunchDate = now;
}

/// Chooses the set of team managers for this player: everybody keeps the set with which they began.
void WholeGame::ResolveTeamManagerCollectionSetAfterSaveLoad()
{
    const std::string usual = StringIdentifier::TEAM_MANAGER_COLLECTION_BASE_NAME;
    std::string& assigned = PlayerData::Current().m_AssignedTeamManagerCollectionSet;
    if (assigned.empty()) {
        const std::string& ofNewPlayers = GameVariables::Instance().TeamManagerData.m_TeamManagerCollectionSet;
        bool isNew = !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1) && !ofNewPlayers.empty();
        assigned = isNew ? ofNewPlayers : usual;
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    }
    if (assigned != usual) Manager<Warehouse>()->m_TeamManagerCollection.Init(assigned);
    PlayerData::Current().m_ownedTeamManagers.ReAssign();
}

/// The parts of a version: 1, 14 and 2 for "1.14.2". Empty if the text isn't a version.
static std::vector<int> VersionParts(const std::string& version)
{
    std::vector<int> parts;
    if (version != "0")
        for (const std::string& part : Text::SplitWithoutEmpty(version, "."))
            parts.push_back(Text::ToInt(part).value_or(0));
    return parts;
}

static void ReportSources(const char* name, const std::string& value)
{
    Reports::Record("OnOldUserSourceAddition", {{"name", name}, {"value", value}});
}

/// Sets the totals of received and spent currencies back, so that they are counted from the present balance on. Happens
/// once, and only for players whose versions of the game lie between two that the remote settings name.
void WholeGame::CheckAndUpdateCurrencySource()
{
    if (PlayerData::Current().m_hasUpdatedSources) return;
    std::vector<int> oldest = VersionParts(PluginsManager::GetVariableValue("SOURCE_SINK_CHECK_MIN_VERSION"));
    std::vector<int> newest = VersionParts(PluginsManager::GetVariableValue("SOURCE_SINK_CHECK_MAX_VERSION"));
    const std::string& before = PlayerData::Current().m_previousBuildVersion;
    const std::string versions[] = {Device::BuildVersion(), QV_AsyncMultiplayer::userName,
                                    PluginsManager::GetVariableValue("SOURCE_SINK_CHECK_MIN_VERSION"),
                                    PluginsManager::GetVariableValue("SOURCE_SINK_CHECK_MAX_VERSION"), before};
    ReportSources("VersionCompare", Text::Join(versions, ";"));
    if (VersionParts(before.empty() ? Device::BuildVersion() : before) < oldest) return;
    if (!newest.empty() && VersionParts(Device::BuildVersion()) > newest) return;
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    wallet.RestartTotals();
    PlayerData::Current().m_hasUpdatedSources = true;
    ReportSources("Gold_Bal_Init", std::to_string(wallet.Gold()));
    ReportSources("Cash_Bal_Init", std::to_string(wallet.Cash()));
}

/// Converts the currencies of past events, and loot cases that are no longer given.
void WholeGame::ConvertOldGoods()
{
    PlayerData::Current().m_SpecialCurrencyMgr.CheckAndUpdateCurrencies(PlayerData::Current().m_wallet);
    LootConversions::Run(PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases);
}

/// Gives first wrestlers to a player who has none. Players who are still learning get theirs from their first loot
/// cases.
void WholeGame::AddFreeInitialCharacterToPlayer()
{
    const bool isLearning = !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    if (!isLearning && PlayerData::Current().m_ownedCharacters.empty()) FirstWeek::Begin();
}
