/*
 * Holds debug flags and staging addresses that are parsed from a JSON text, and can write the
 * addresses into the shared ProjectManager settings. ParseJsonData has to succeed once before
 * GetInstance returns anything but null. Parsing alone changes no address; that takes a separate
 * call of SetStagingUrls.
 */
#include "services/utilities/QVDebugConfigData.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVJsonHelper.h"

#include <algorithm>
#include <memory>

static std::unique_ptr<QVDebugConfigData>& Instance()
{
    static auto* instance = new std::unique_ptr<QVDebugConfigData>;
    return *instance;
}

void QVDebugConfigData::Describe(Fields& f)
{
    MEMBERS(f, debugFlags, stagingQvaCheckUrl, stagingQvaSendUrlDefaultAndroid, stagingQvaSendUrlDefaultiOS,
            stagingPricingToolUrl, stagingPricingToolUrl_v2, stagingGameVariableApiUrl, stagingInboxSystemUrl,
            stagingAbPluginUrl, stagingQrCodeUrlDomain, stagingCountryUrl, stagingNewsFeedPluginUrl, stagingCurrencyUrl,
            stagingTickerSystemUrl, stagingPushNotificationUrl, stagingLiveEventsUrl);
}

QVDebugConfigData* QVDebugConfigData::GetInstance() { return Instance().get(); }

QVDebugConfigData* QVDebugConfigData::ParseJsonData(const std::string& jsonData)
{
    // The first text that can be parsed wins, and later ones are ignored. An empty text returns
    // the current object, which may be null.
    if (Instance() || jsonData.empty()) return GetInstance();
    Debug::LogImportant("QVDebugConfigData.ParseJsonData()->>DataToParse{0}", jsonData);
    std::optional<QVDebugConfigData> read = QVJsonHelper::Deserialize<QVDebugConfigData>(jsonData);
    // Nothing was stored, so a later call can try again with another text.
    if (!read) return nullptr;
    // The flags are lowered once here and the wanted flag at each lookup, so "QVPluginsLogs" in
    // the text matches "qvpluginslogs".
    for (std::string& flag : read->debugFlags) flag = Text::ToLower(flag);
    Instance() = std::make_unique<QVDebugConfigData>(std::move(*read));
    return GetInstance();
}

bool QVDebugConfigData::IsDebugFlagExist(std::string_view flag) const
{
    // The whole flag must match, not a part of it, and an empty flag is never found, even if the
    // list contains one.
    return !flag.empty() && std::find(debugFlags.begin(), debugFlags.end(), Text::ToLower(flag)) != debugFlags.end();
}

bool QVDebugConfigData::IsLogEnabled() const { return IsDebugFlagExist("qvpluginslogs"); }

bool QVDebugConfigData::ShouldBackupQVPluginsPrefData() const
{
    return DeviceInfoManager::GetPlatform() == Plateform::Android && IsDebugFlagExist("qvpluginsdatabackup");
}

void QVDebugConfigData::SetStagingUrls() const
{
    // This reads the packaged file if that hasn't happened yet. The replacements come after
    // GetInstance has put in the backend's addresses, so a staging address wins over both the file
    // and the backend. They are lost with ProjectManager::Destroy and have to be applied again
    // after it.
    ProjectManager& configured = ProjectManager::GetInstance();
    auto replace = [](std::string& address, const std::string& staging) {
        // An empty staging address means that none is given, so the configured one stays in use.
        if (!staging.empty()) address = staging;
    };
    replace(configured.qvaCheckUrl, stagingQvaCheckUrl);
    replace(configured.pricingToolUrl, stagingPricingToolUrl);
    replace(configured.pricingToolUrl_v2, stagingPricingToolUrl_v2);
    replace(configured.gameVariableApiUrl, stagingGameVariableApiUrl);
    replace(configured.inboxSystemUrl, stagingInboxSystemUrl);
    replace(configured.qrCodeUrlDomain, stagingQrCodeUrlDomain);
    replace(configured.countryUrl, stagingCountryUrl);
    replace(configured.newsFeedPluginUrl, stagingNewsFeedPluginUrl);
    replace(configured.currencyUrl, stagingCurrencyUrl);
    replace(configured.tickerSystemUrl, stagingTickerSystemUrl);
    replace(configured.pushNotificationUrl, stagingPushNotificationUrl);
    replace(configured.liveEventsUrl, stagingLiveEventsUrl);
    replace(configured.qvaSendUrlDefaultAndroid, stagingQvaSendUrlDefaultAndroid);
    replace(configured.qvaSendUrlDefaultiOS, stagingQvaSendUrlDefaultiOS);
}
