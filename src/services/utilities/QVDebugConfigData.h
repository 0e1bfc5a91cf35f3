// Switches and staging addresses for developers, from a JSON text that a build may pass at its start.
// At rest: a build that hands one over.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class Fields;

class QVDebugConfigData
{
public:
    /// Reads the settings from a text. Only the first valid text counts.
    static QVDebugConfigData* ParseJsonData(const std::string& jsonData);
    /// Returns the settings; null until a text has been read.
    static QVDebugConfigData* GetInstance();

    bool IsDebugFlagExist(std::string_view flag) const; // returns whether a flag is set, given in upper or lower case
    bool IsLogEnabled() const;
    bool ShouldBackupQVPluginsPrefData() const;
    /// Replaces the configured addresses by the staging ones, except where these are empty.
    void SetStagingUrls() const;

    void Describe(Fields& f);

    std::vector<std::string> debugFlags;
    std::string stagingQvaCheckUrl, stagingQvaSendUrlDefaultAndroid, stagingQvaSendUrlDefaultiOS;
    std::string stagingPricingToolUrl, stagingPricingToolUrl_v2;
    std::string stagingGameVariableApiUrl;
    std::string stagingInboxSystemUrl;
    std::string stagingAbPluginUrl;
    std::string stagingQrCodeUrlDomain;
    std::string stagingCountryUrl;
    std::string stagingNewsFeedPluginUrl;
    std::string stagingCurrencyUrl;
    std::string stagingTickerSystemUrl;
    std::string stagingPushNotificationUrl;
    std::string stagingLiveEventsUrl;
};
