#include "services/remotedata/GameUpdateConfigData.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/net/WebAddress.h"
#include "services/images/QVImageUtil.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/CSVFileReader.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>

constexpr const char* KEY_SKIP_VERSION = "forceUpdateSkipVersion";

GameUpdateConfigData::GameUpdateConfigData() : CurrentBuildVersion(DeviceInfoManager::GetBuildVersion()) {}

/// Lists the members. `IsForceUpdate` has no effect: the game waits for every update that it offers.
void GameUpdateConfigData::Describe(Fields& f)
{
    MEMBERS(f, CurrentBuildVersion, NewVersion, AppStoreUrlAndroid, AppStoreUrlIOS, AppStoreUrlAmazon, IsVersionChanged,
            LocalizationFileUrl, Images, IsForceUpdate, IsSDKEnable, EligibleCountry, ExcludedVersions);
    SKIPPED(f, m_localizationDataDict);
}

/// Returns the address of the game's page in the store. If the configuration names none, the build's own settings are
/// used.
std::string GameUpdateConfigData::AppStoreUrl() const
{
    std::string url;
    Plateform platform = DeviceInfoManager::GetPlatform();
    if (platform == Plateform::Android) url = AppStoreUrlAndroid;
    if (platform == Plateform::IOS) url = AppStoreUrlIOS;
    if (platform == Plateform::Amazon) url = AppStoreUrlAmazon;
    return WebAddress::OnlySafe(url.empty() ? ServiceSettings::Get().storePageUrl : url);
}

static bool Contains(const std::vector<std::string>& texts, std::string_view text)
{
    return std::any_of(texts.begin(), texts.end(),
                       [&](const std::string& one) { return Text::ToLower(one) == Text::ToLower(text); });
}

bool GameUpdateConfigData::CheckForVersionChanged()
{
    if (AppStoreUrl().empty()) {
        Debug::Log("GameUpdateConfigData.GameUpdateConfigData()>>Force Update will not work as AppStore Urls are not "
                   "assigned or have problem");
        return false;
    }
    CurrentBuildVersion = Text::ToLower(CurrentBuildVersion);
    NewVersion = Text::ToLower(NewVersion);
    Debug::LogFormat("QVGameUpdateManager.CheckForVersionChanged()->>CurrentVersion: {0}, NewBuildVersion: {1}",
                     CurrentBuildVersion, NewVersion);
    if (!IsSDKEnable || CurrentBuildVersion == NewVersion) return false;
    if (IsVersionSkipped(NewVersion) || Contains(ExcludedVersions, CurrentBuildVersion)) return false;
    return EligibleCountry.empty() || Contains(EligibleCountry, QVCountryUtil::GetCountry());
}

bool GameUpdateConfigData::IsVersionSkipped(std::string_view version) const
{
    const std::string skipped = SkippedVersion();
    return !skipped.empty() && skipped == version;
}

std::string GameUpdateConfigData::SkippedVersion() { return QVPlayerPref::GetString(KEY_SKIP_VERSION, ""); }

void GameUpdateConfigData::SetSkipUpdateValue(bool isSkipped) const
{
    QVPlayerPref::SetString(KEY_SKIP_VERSION, isSkipped ? NewVersion : "");
}

void GameUpdateConfigData::ReadLocalization(std::string_view table)
{
    for (std::vector<std::string>& row : CSVFileReader::ReadCSV(Text::Replace(table, "\r\n", "\n")))
        if (!row.empty() && !row[0].empty()) m_localizationDataDict[row[0]] = row;
}

std::string GameUpdateConfigData::GetLocalizedValueForKey(const std::string& key, std::string_view defaultValue) const
{
    auto languages = m_localizationDataDict.find("Key");
    auto row = m_localizationDataDict.find(key);
    if (languages == m_localizationDataDict.end() || row == m_localizationDataDict.end())
        return std::string(defaultValue);
    for (const std::string& language : {Texts::DeviceLanguage(), std::string("English")}) {
        const auto& names = languages->second;
        auto column = static_cast<size_t>(std::find(names.begin(), names.end(), language) - names.begin());
        if (column == 0 || column >= std::min(names.size(), row->second.size())) continue;
        return row->second[column].empty() ? std::string(defaultValue) : row->second[column];
    }
    return std::string(defaultValue);
}

std::shared_ptr<Texture> GameUpdateConfigData::GetImage(const std::string& imageName, bool shouldCompress) const
{
    auto image = Images.find(imageName);
    return image == Images.end() ? nullptr : QVImageUtil::LoadFromUrlIfExist(image->second, true, shouldCompress);
}
std::shared_ptr<Texture> GameUpdateConfigData::GetImage() const
{
    return Images.empty() ? nullptr : GetImage(Images.begin()->first, true);
}
