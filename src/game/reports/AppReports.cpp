// Reports about the program itself: its start, its settings, and its questions to the player.
#include "core/audio/AudioMutes.h"
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "player/save/GameSettingsData.h"
#include "screens/settings/PanelMenuSettings.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/assetpacks/AssetPackArchive.h"

#include <fmt/format.h>

using namespace Reports;

static const char* OnOff(bool isOn) { return isOn ? "On" : "Off"; }

/// The name of a page of the settings. For the first page, the values of all its settings follow.
static std::string SettingsPage(const Value& tab)
{
    if (tab.Number() != static_cast<int>(eSettingsState::SETTINGS)) return tab.Text();
    using Kind = AudioMutes::Kind;
    const GameSettingsData& settings = GameSettingsData::Current();
    const char* graphics = settings.graphicsLevel == 0 ? "Low" : settings.graphicsLevel == 3 ? "Med" : "High";
    return fmt::format("SETTINGS;MUSIC;{};SFX;{};Battery_Saver;{};Graphics;{};Resolution;{}",
                       OnOff(!AudioMutes::IsMuted(Kind::Music)), OnOff(!AudioMutes::IsMuted(Kind::Effects)),
                       OnOff(settings.batterySaverOn), graphics, Text::Exact(settings.resolutionFactor * 100));
}

/// The ids of the player's devices, the oldest first; if there are very many, only the last ones.
static std::string DeviceIds(const Json::Members& known)
{
    constexpr size_t most = QVAEvent::fieldCount - 1;
    std::vector<std::string> ids;
    for (const auto& [number, id] : known) ids.push_back(WithoutSemicolons(id.Text()));
    if (ids.size() > most) ids.erase(ids.begin(), ids.end() - most);
    return Text::Join(ids, ";");
}

/// Describes packs of assets, five in each field: "name=NightGear, Progress=1, Status=Available".
static std::string PackLines(const std::vector<QVAssetPack>& packs, const char* progress)
{
    constexpr size_t inField = 5;
    std::string text;
    for (size_t i = 0; i < packs.size(); ++i)
        text += fmt::format("{}name={}, {}\n", i > 0 && i % inField == 0 ? ";" : "", packs[i].name, progress);
    return text;
}

void AppReports()
{
    AddValue("now", [] { return DateTime::Now().ToText("yyyy/MM/dd HH:mm:ss"); });
    AddWriter<std::vector<QVAssetPack>>("waiting", [](const std::vector<QVAssetPack>& packs) {
        return PackLines(packs, "Progress=0, Status=Pending");
    });
    AddWriter<Json::Members>("deviceIds", DeviceIds);
    AddWriterOf("settings", SettingsPage);
    AddRows({
        {"SendFirstLaunch", "firstLaunch", 5, "0 'firstLaunch', 4 device", Switch::None},
        {"SendGameLaunch", "gameLaunch", 2, "0 'gameLaunch'", Switch::None},
        {"SendDeviceIdChangedQVAEvent", "Device_Ids", 26, "1 ids:deviceIds", Switch::None},
        {"OnNetworkError", "Network_Error", 1, "0 'Network_Disconnected'"},
        {"SendQVAForDownloadStatusCheck", "AAB_Asset_Download_Status", 26,
         "0 'IsDownloaded=' + isDownloaded?True:False, 1 @now", Switch::None},
        {"SendDownloadStartQVAEvent", "AAB_Asset_Download", 26, "0 'Start', 1 @now, 2 packs:waiting", Switch::None},
        {"SendDownloadFinishQVAEvent", "AAB_Asset_Download", 26, "0 'End', 1 @now, 2 hasFailed?Failed:Available",
         Switch::None},
        {"SendQVAEventForDownloadDependenciesAsync", "AAB_Asset_Cache_Status", 26, "0 isStart?Start:End, 1 @now",
         Switch::None},
        // Only sent if developers ask for it. It tells how much of the game was loaded when the player went on to the
        // first fights, and nowadays everything is loaded by then. For the same reason, the reports about these fights
        // and about the end of the lessons leave this number out.
        {"AABGoAhead", "AAB_GOAHEADCLICKED", 26, "0 percent", Switch::Developers},
        {"OnServerError", "Error_Log", 6,
         "0 'UserName: ', 1 'FiringUrl: '+path, 2 'Tag: '+tag, 3 'Status: '+status, 4 'Date: '+date"},
        {"OnLeagueServiceError", "League_Error_Log", 5, "0 'UserName: ', 1 page, 2 'output: '+answer, 3 'Tag '+tag"},
        {"OnServerChosen", "SERVER_BASE_URL", 1, "0 address"},
        {"OnChatServerFull", "CHAT_SERVER_FULL", 6, "0 user, 4 @now"},
        {"OnMoreGames", "More_Games", 1},
        {"OnRateUs", "RateUS", 1, "0 status"},
        {"OnSettings", "Settings", 1, "0 tab:settings"},
        {"OnCountryKnown", "Player_Data", 26, "1 country, 2 code", Switch::None},
    });
}
