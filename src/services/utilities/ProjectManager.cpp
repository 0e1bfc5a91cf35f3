/*
 * Loads the game's settings from a packaged JSON file or a given text, keeps one shared copy of
 * them, and derives the game's id and the analytics address from its platform. GetInstance finds
 * the file by part of its name, reads its text, parses it and then adjusts the result to the
 * device. All of this shares one State, so a change made through the returned reference is seen by
 * later callers until Destroy. GameId and GetDefaultUrlToSendQVA depend on the platform, which has
 * to be set before they are called.
 */
#include "services/utilities/ProjectManager.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/data/TextAsset.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/ServiceSettings.h"
#include "services/utilities/Util.h"

constexpr const char* folder = "QuovaneGamesData/qv_plugins_config_info/";

namespace {

struct State
{
    std::unique_ptr<ProjectManager> instance;
    ProjectManager empty; // an object without settings, which is returned while no file can be read
    // Holds the last text that wasn't empty, even if it couldn't be parsed, and it outlives
    // Destroy.
    std::string originalJsonData;
};
State& Get()
{
    // The state is never deleted, so it can still be used while other static objects are destroyed
    // at the end of the program.
    static State* state = new State;
    return *state;
}

}

void GPGSInfo::Describe(Fields& f) { MEMBERS(f, applicationId, iOSClientId, webClientId); }

void ProjectManager::Describe(Fields& f)
{
    MEMBERS(f, gameName, gameIdAndroid, gameIdIOS, gameIdAmazon, gameIdTizen, gameIdTVOS, platformIndependentGameId,
            qvaCheckUrl, qvaSendUrlDefaultAndroid, qvaSendUrlDefaultiOS, pricingToolUrl, pricingToolUrl_v2,
            gameVariableApiUrl, inboxSystemUrl, abPluginUrl, qrCodeUrlDomain, countryUrl, newsFeedPluginUrl,
            currencyUrl, tickerSystemUrl, androidProjectId, pushNotificationUrl, leaderboardUrl, liveEventsUrl,
            platform, facebookAppId, facebookAppName, facebookClientToken, baseCDNUrlForImages, GPGSInfo);
}

ProjectManager& ProjectManager::GetInstance()
{
    State& state = Get();
    // Once settings exist, they are returned as they are. The steps below run just once per
    // successful read, so addresses that were replaced later, as by
    // QVDebugConfigData::SetStagingUrls, aren't overwritten again.
    if (state.instance) return *state.instance;
    state.instance = ReadJsonData();
    // After a failed read, the fallback is cleared at each call, so changes that a caller made to
    // it don't last.
    ProjectManager& manager = state.instance ? *state.instance : (state.empty = {});
    // The device decides the platform here, whatever the file says.
    manager.platform = DeviceInfoManager::GetPlatform();
    // The backend's addresses replace those of the file only if backendInstead is set. Otherwise
    // the file's addresses stay.
    if (const std::string& backend = ServiceSettings::Get().backendUrl; !ServiceSettings::backendInstead.empty()) {
        manager.inboxSystemUrl = backend + "/inbox";
        manager.newsFeedPluginUrl = backend + "/news";
        manager.tickerSystemUrl = backend + "/ticker/";
        manager.qvaCheckUrl = backend + "/analytics/config";
        manager.qvaSendUrlDefaultAndroid = backend + "/analytics/events";
    }
    return manager;
}

ProjectManager& ProjectManager::GetInstance(const std::string& jsonData)
{
    State& state = Get();
    // The text is ignored if settings exist. Unlike the other overload, this one takes neither the
    // platform from the device nor the addresses from the backend, and since it fills the same
    // instance, later calls without a text return these settings unadjusted too.
    if (!state.instance) state.instance = ReadJsonData(jsonData);
    return state.instance ? *state.instance : (state.empty = {});
}

// Deletes the object, so references from earlier GetInstance calls must not be used afterwards.
void ProjectManager::Destroy() { Get().instance.reset(); }

std::unique_ptr<ProjectManager> ProjectManager::ReadJsonData()
{
    return ReadJsonDataWithFilePath(GetConfigDataFilePath());
}

std::unique_ptr<ProjectManager> ProjectManager::ReadJsonData(const std::string& jsonData)
{
    if (jsonData.empty()) {
        Debug::LogImportant("Game Id and Urls json file in not properly placed inside resource folder");
        return nullptr;
    }
    // The text is stored before it is parsed, so GetOriginalJsonData also shows one that turned
    // out to be unreadable.
    Get().originalJsonData = jsonData;
    std::optional<ProjectManager> read = QVJsonHelper::Deserialize<ProjectManager>(jsonData);
    return read ? std::make_unique<ProjectManager>(std::move(*read)) : nullptr;
}

std::unique_ptr<ProjectManager> ProjectManager::ReadJsonDataWithFilePath(const std::string& path)
{
    // A file that can't be read becomes an empty text, which ReadJsonData reports in the log and
    // answers with null.
    return ReadJsonData(Util::ReadFileFromResourceFolder(path).value_or(""));
}

std::string ProjectManager::GetFileName()
{
    std::string name;
    for (const auto& asset : Resources::LoadAll<TextAsset>(folder))
        if (Text::Contains(asset->Name(), "qv_game_info")) name = asset->Name();
    Debug::LogImportant("FileName: {0}", name);
    return name;
}

std::string ProjectManager::GetConfigDataFilePath() { return folder + GetFileName(); }
const std::string& ProjectManager::GetOriginalJsonData() { return Get().originalJsonData; }

static void WarnOfMissingPlatform() { Log::Error("Please assign Plateform in QVPluginManager Script"); }

std::string ProjectManager::GameId() const
{
    switch (platform) {
    case Plateform::None:
        WarnOfMissingPlatform();
        return {};
    case Plateform::Android:
        return gameIdAndroid;
    case Plateform::IOS:
        return gameIdIOS;
    case Plateform::WebGL:
        // The id for all platforms comes first, in lower case: "MyGame" gives "mygame". If it is
        // empty, the Android id is used with its case unchanged.
        return platformIndependentGameId.empty() ? gameIdAndroid : PlatformIndependentGameId();
    case Plateform::Amazon:
        return gameIdAmazon;
    case Plateform::TVOS_IOS:
        return gameIdTVOS;
    default:
        return {};
    }
}

std::string ProjectManager::PlatformIndependentGameId() const { return Text::ToLower(platformIndependentGameId); }

/// Returns the last part of the address to which a platform's analytics events are sent: the name of a script on the
/// server.
static std::string ScriptOf(Plateform platform)
{
    switch (platform) {
    case Plateform::Android:
    case Plateform::WebGL:
        return "data_android1.0.php";
    case Plateform::IOS:
        return "data3.0.php";
    case Plateform::Amazon:
        return "data_amazon1.0.php";
    case Plateform::TVOS_IOS:
        return "dataiostv3.0.php";
    default:
        return {};
    }
}

std::string ProjectManager::GetDefaultUrlToSendQVA() const
{
    if (platform == Plateform::None) {
        WarnOfMissingPlatform();
        return {};
    }
    std::string address;
    if (platform == Plateform::Android || platform == Plateform::WebGL) address = qvaSendUrlDefaultAndroid;
    if (platform == Plateform::IOS) address = qvaSendUrlDefaultiOS;
    const std::string& collection = ServiceSettings::Get().analyticsCollectionUrl;
    // The platform's own address takes precedence. Amazon and TVOS_IOS have none here, so they
    // depend on the collection address. The script's name is appended without a separator, so the
    // collection address must bring its own slash: on IOS, one that ends in "events/" gives
    // "events/data3.0.php".
    if (address.empty() && !collection.empty()) address = collection + ScriptOf(platform);
    Debug::Log("Default Url for QVA Event Send=" + address);
    return address;
}
