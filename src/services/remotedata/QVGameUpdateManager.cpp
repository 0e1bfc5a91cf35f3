#include "services/remotedata/QVGameUpdateManager.h"

#include "engine/input/Browser.h"
#include "services/images/QVImageUtil.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineManager.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/remotedata/GameUpdateConfigData.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/Util.h"

constexpr const char* KEY_LOCALIZATION_MD5 = "qv_force_update_localization_file_md5";

using Config = std::shared_ptr<GameUpdateConfigData>;

static Config s_configData;

static Config Parse(const std::string& text)
{
    auto read = QVJsonHelper::Deserialize<GameUpdateConfigData>(text);
    return std::make_shared<GameUpdateConfigData>(std::move(read).value_or(GameUpdateConfigData()));
}

const GameUpdateConfigData& QVGameUpdateManager::CheckForGameUpdate()
{
    s_configData = Parse(GameBalancingPlugin::GetVariableValue("forceUpdateConfig"));
    s_configData->IsVersionChanged = s_configData->CheckForVersionChanged();
    return *s_configData;
}

static std::string LocalizationPath()
{
    return QVEngineManager::GetQVPluginsDataFolderPath() + "/ForceUpdateData/LocalizationFile.txt";
}

/// Downloads the file with the texts that offer an update of the game to the player. The previous file is used until
/// the new one has arrived.
static void UpdateLocalization(const std::string& url, std::function<void()> done)
{
    auto keep = [done](const NetworkUtil::Answer& text, const std::string& eTag) {
        if (text && Util::WriteFile(LocalizationPath(), *text))
            PlayerPrefsManager::SetString(KEY_LOCALIZATION_MD5, eTag);
        done();
    };
    std::string known =
        Util::IsFileExist(LocalizationPath()) ? PlayerPrefsManager::GetString(KEY_LOCALIZATION_MD5) : "";
    NetworkUtil::IsFileChangeOnServer(url, known, [=](bool isChanged) {
        if (!isChanged) return done();
        NetworkUtil::DownloadFile(url, keep, "QVGameUpdateManager.DownloadLocalizationFile()->>");
    });
}

static void UpdateImages(const GameUpdateConfigData& config, std::function<void(bool areThere)> done)
{
    std::vector<std::string> urls;
    for (const auto& [name, url] : config.Images) urls.push_back(url);
    if (urls.empty()) return done(true);
    auto areThere = std::make_shared<bool>(true);
    QVImageUtil::DownloadImagesFromUrl(
        urls, [=] { done(*areThere); }, [=](const std::string&, const std::string&) { *areThere = false; });
}

void QVGameUpdateManager::CheckForGameUpdate(std::function<void(const GameUpdateConfigData&)> callback)
{
    Config config = Parse(Util::ReadFileFromResourceFolder("force_update_data").value_or(""));
    s_configData = config;
    UpdateLocalization(config->LocalizationFileUrl, [=] {
        config->ReadLocalization(Util::ReadFile(LocalizationPath()).value_or(""));
        UpdateImages(*config, [=](bool areThere) {
            config->IsVersionChanged = areThere && config->CheckForVersionChanged();
            if (callback) callback(*config);
        });
    });
}

void QVGameUpdateManager::SetSkipUpdateState(bool isSkipped)
{
    if (s_configData) s_configData->SetSkipUpdateValue(isSkipped);
}
std::string QVGameUpdateManager::GetSkipUpdateState() { return GameUpdateConfigData::SkippedVersion(); }

void QVGameUpdateManager::OpenAppStore()
{
    std::string url = s_configData ? s_configData->AppStoreUrl() : "";
    if (!url.empty())
        Browser::Open(url);
    else
        Debug::Log("QVGameUpdateManager.OpenAppStore()->>Not Supportted to Current Platform, or url is empty");
}
