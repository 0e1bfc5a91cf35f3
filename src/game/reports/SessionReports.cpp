// Starts of the game, logins, and the player's state at the beginning of a session. New accounts and changed names are
// reported as logins, without the names.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "items/kinds/eCurrency.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/profile/PlayerProfileData.h"
#include "player/save/GameSettingsData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/platform/Device.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/framework/UIManager.h"

#include <fmt/format.h>

using Backend = QV_AsyncMultiplayer;
using namespace Reports;

// --- The player

static std::string LoginSource()
{
    const bool isSocial = UIManager::GetStateMenu() == UIManager::MenuState::SOCIAL;
    return isSocial ? "Quest" : EnumText(GameManager::Mode());
}

/// What reports contain in place of the kind of network: the device's id for logs, the alliance, and the player's role
/// in it. The first field, for the player's name, stays empty.
static std::string NetworkKind()
{
    const auto clan = AllianceManager::MyClan();
    const std::string role = clan ? EnumText(Backend::Instance()->player->clanRole) : "";
    return fmt::format(";{};{};{};{}", Device::IdForLogs(), clan ? WithoutSemicolons(clan->name) : "",
                       clan ? clan->id : "", role);
}

// --- The player's progress

template <class Config> static std::string LocksOf(const char* mode, const Config& config)
{
    const auto mark = [](int level) { return PlayerData::Level() < level ? "Locked" : "Unlocked"; };
    return fmt::format("{}|{}|{}", mode, mark(config.MediumLevelRequirement), mark(config.HardLevelRequirement));
}

static std::string Assignments()
{
    int free = 0;
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters)
        free += owned->m_character->m_ActiveMode == eGameMode::NONE;
    const int defenders = PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam.GetNonEmptySlotCount();
    return fmt::format("Free_{}|Defending PVP_{}|Defending Alliance_0", free, defenders);
}

static std::string InstallDate()
{
    const int64_t installed = Text::ToInt64(PlayerData::Current().m_intallDate).value_or(GameManager::TimeInSeconds());
    const DateTime day = DateTime::FromUnixSeconds(static_cast<double>(installed));
    return fmt::format("{:02}/{:02}/{:04}", day.Month(), day.Day(), day.Year());
}

/// For each currency, its id and the player's balance.
static std::string Balances()
{
    using enum eCurrency;
    std::vector<std::string> texts;
    for (const eCurrency currency :
         {Gold, Cash, Respect, Hustle, Special, Special2, Special3, Special4, Special5, Special6, Currency1})
        texts.push_back(
            fmt::format("{};{}", static_cast<int>(currency), PlayerData::Current().m_wallet.Balance(currency)));
    return Text::Join(texts, ";");
}

static std::string AverageRatings(std::initializer_list<eRarity> rarities)
{
    std::vector<std::string> texts;
    for (const eRarity rarity : rarities)
        texts.push_back(Text::Exact(PlayerData::Current().GetAverageCharacterRating(rarity)));
    return Text::Join(texts, "|");
}

static std::string TotalRatings()
{
    const PlayerData& player = PlayerData::Current();
    return Text::Exact(player.GetTotalRating()) + "|" + Text::Exact(player.GetAverageRating());
}

// --- Settings of the device

static std::string Stored(const char* title, const char* key, const char* atOne, const char* otherwise)
{
    if (!PlayerPrefsManager::HasKey(key)) return fmt::format("{}: NO", title);
    return fmt::format("{}: {}", title, PlayerPrefsManager::GetInt(key) == 1 ? atOne : otherwise);
}

static std::string DeviceSettings()
{
    const GameSettingsData& settings = GameSettingsData::Current();
    const int level = settings.graphicsLevel;
    const char* graphics = level == 0 ? "LOW" : level == 3 ? "MED" : level == 5 ? "HIGH" : "";
    return fmt::format("BatterySaver: {};Graphics: {};Resolution: {};{};{};{};{}",
                       settings.batterySaverOn ? "YES" : "NO", graphics, Text::Exact(settings.resolutionFactor),
                       Stored("SFX", "muteSFX", "OFF", "ON"), Stored("Music", "muteMusic", "OFF", "ON"),
                       Stored("Commentary", "muteCommentary", "OFF", "ON"),
                       Stored("Replay", "enableReplay", "ON", "OFF"));
}

// --- Screens opened from the home screen

static void SendHomeClicks(const Report& report)
{
    const ClickData clicks = HomeClickTracker::Data();
    const auto together = [](std::initializer_list<int> counts) { return fmt::format("{}", fmt::join(counts, "|")); };
    QVAEvent event = report.event;
    size_t place = 0;
    for (const int count : {clicks.Home, clicks.MyTeam, clicks.Story, clicks.Versus, clicks.Events, clicks.Alliance,
                            PlayerData::Level(), clicks.Championship, clicks.Loot, clicks.Store, clicks.OfferStore,
                            clicks.Settings, clicks.Inbox, clicks.Quests, clicks.Collection, clicks.PlayerProfile})
        event.fields[place++] = std::to_string(count);
    event.fields[place++] = together({clicks.Energy, clicks.ResourceSummary, clicks.Gold});
    event.fields[place++] = std::to_string(clicks.NewsFeed);
    event.fields[place++] = together({clicks.VipPass, clicks.KravixPass, clicks.DailyLoot, clicks.OfferPopup});
    event.fields[place++] = together(
        {clicks.AvailableInLootcases, clicks.DailyQuest, clicks.Achievements, clicks.MoreGames, clicks.Calendar});
    event.Send();
    HomeClickTracker::ResetAll();
}

/// Describes a profile in the last fields of an analytics event, from the alliance's tag on.
static std::string ProfileText(const PlayerProfileData& profile)
{
    return fmt::format("{};{};{};{};{};{};{};{};{};{};{};{};{};{}", WithoutSemicolons(profile.AllianceTag),
                       profile.TotalExtendedStoryFightsCompleted, profile.TotalVersus1V1FightsWon,
                       profile.TotalVersusFightsWon, profile.HighestVersusWinStreak, profile.PlayerLevel,
                       profile.AllianceNormalEventsComplete, profile.AllianceLoyaltyEarned, profile.AllianceGiftsGiven,
                       profile.AllianceRating, profile.TotalBaseHeroRating, profile.TotalNumberOfHeroes,
                       WithoutSemicolons(profile.AllianceName), profile.PlayerRoleInAlliance);
}

void SessionReports()
{
    using enum eRarity;
    const PlayerData& (*player)() = []() -> const PlayerData& { return PlayerData::Current(); };
    AddValue("allianceName",
             [] { return AllianceManager::MyClan() ? WithoutSemicolons(AllianceManager::MyClan()->name) : ""; });
    AddValue("allianceTag",
             [] { return AllianceManager::MyClan() ? WithoutSemicolons(AllianceManager::MyClan()->tag) : ""; });
    AddValue("allianceId", [] { return AllianceManager::MyClan() ? AllianceManager::MyClan()->id : ""; });
    AddValue("connection", NetworkKind);
    AddValue("loginSource", LoginSource);
    AddValue("loginType",
             [] { return Backend::Instance() && Backend::Instance()->player->IsFBLinked() ? "FB_Login" : "Custom"; });
    AddValue("language", [] { return Texts::Language(); });
    AddValue("deviceLanguage", [] { return Texts::DeviceLanguage(); });
    AddValue("sessions", [=] { return std::to_string(player().m_sessionCount); });
    AddValue("wrestlers", [=] { return std::to_string(player().m_ownedCharacters.size()); });
    AddValue("modeLocks", [] {
        return LocksOf("STORY_MODE", GameVariables::Instance().StoryModeConfig) + "||" +
               LocksOf("PVE_EVENT", GameVariables::Instance().PvEModeConfig);
    });
    AddValue("assignments", Assignments);
    AddValue("lootCases", [=] {
        return std::to_string(player().m_inventory->m_ItemsInventory.m_LootCases.GetTotalOwnedGachaCount());
    });
    AddValue("installDate", InstallDate);
    AddValue("lastPurchase", [=] { return WithoutSemicolons(player().m_lastSpentIAPDate); });
    AddValue("balances", Balances);
    AddValue("totalRatings", TotalRatings);
    AddValue("ratingsToThree", [] { return AverageRatings({STAR_1, STAR_2, STAR_3}); });
    AddValue("ratingsFromFour", [] { return AverageRatings({STAR_4, HERO, STAR_5, STAR_6, STAR_7}); });
    AddValue("topRating", [=] { return Text::Exact(player().GetTotalTopCharacterRating(5)); });
    AddValue("hasPaid", [=] { return player().m_totalAmountSpent > 0.0 ? "Paid" : "Non_Paid"; });
    AddValue("quality", DeviceSettings);
    AddWriter<PlayerProfileData>("profile", ProfileText);
    AddRows({
        {"OnGameLoadingQVComplete", "GameLoadingQVComplete", 1, "0 seconds"},
        {"OnGameLoadingVXComplete", "GameLoadingVXComplete", 1, "0 seconds"},
        {"OnUpdateFirstLaunch", "firstLaunchAfterUpdate", 11, "0 'firstLaunchAfterUpdate'"},
        {"OnUpdateFirstLaunch_Language", "Language", 11, "0 @language, 1 @deviceLanguage"},
        {"OnProfileSelect", "Profile_Selection", 1, "0 choice"},
        {"OnTapAfterLaunch", "tap_after_launch", 2, "0 'Tap_To_Continue', 1 @level"},
        {"OnLogIn", "Login", 11, "0 @loginSource, 1 @loginType, 9 @xpStatus"},
        {"OnPlayerInfo", "Player_Info", 11,
         "0 @sessions, 1 @totalRatings, 2 @ratingsToThree, 3 @ratingsFromFour, 4 @topRating, 6 @level|@xp, 7 @hasPaid"},
        {"OnSessionStart", "Session_Start", 11,
         "0 @sessions, 1 @wrestlers, 2 @energy, 3 @modeLocks, 4 @assignments, 5 @lootCases, 6 @level, 8 @installDate, "
         "9 @lastPurchase, 10 @mode|@storyPlace"},
        {"OnSessionStartBalances", "Session_Start_Balances", 26, "0 @xp, 1 @balances", Switch::None},
        {"OnOldUserSourceAddition", "=name", 1, "0 value"},
        {"PlayerQualitySettings", "Player_Quality_Settings", 26, "6 @level, 18 @quality", Switch::None},
        {"HomeClicksEvent", "HOME_CLICKS", 26, "", Shape{"", SendHomeClicks}},
        {"ReplayTimer", "Replay_Watch_Time", 26, "0 seconds, 6 @level, 18 @allianceName, 20 @allianceTag",
         Switch::None},
        {"Skip_Tutorial", "Skip_Tutorial", 26, "0 lesson, 6 @level"},
        {"Survey_Pop_Up", "Survey_Pop_Up", 26, "0 isFollowed?Open:Close, 6 @level"},
        {"OnPlayer_Profile", "Player_Profile", 26, "1 profile:profile"},
        {"OnMultipleConnectionDetected", "MULTIPLE_CONNECTION", 11, "0 @connection", Switch::None},
        {"OnDateTimeMismatchDetected", "DATE_TIME_MISMATCH", 11, "0 @connection, 5 seconds", Switch::None},
    });
}
