// The game's ids and the addresses of its services, from a packaged file. A service without an address stays offline.
#pragma once

#include "services/platform/Plateform.h"

#include <memory>
#include <string>

class Fields;

struct GPGSInfo
{
    std::string applicationId;
    std::string iOSClientId;
    std::string webClientId;

    void Describe(Fields& f);
};

class ProjectManager
{
public:
    /// Reads the packaged file at the first call. If that fails, the object is empty, and the next call tries again.
    static ProjectManager& GetInstance();
    /// Returns the settings. If none were read yet, they are read from this text, which includes the platform.
    static ProjectManager& GetInstance(const std::string& jsonData);
    /// Forgets the settings, so that the next GetInstance reads the file again.
    static void Destroy();

    /// Reads the packaged file; null if there is none, or it can't be read.
    static std::unique_ptr<ProjectManager> ReadJsonData();
    static std::unique_ptr<ProjectManager> ReadJsonData(const std::string& jsonData);
    static std::unique_ptr<ProjectManager> ReadJsonDataWithFilePath(const std::string& path);
    /// Returns the name of the packaged file whose name contains "qv_game_info"; if there are several, the last one
    /// that Resources::LoadAll lists; empty if there is none.
    static std::string GetFileName();
    static std::string GetConfigDataFilePath();
    /// Returns the text from which the settings were last read, unchanged.
    static const std::string& GetOriginalJsonData(); // At rest: a page for developers that shows the settings

    /// Returns the game's id on this platform; empty if it has none.
    std::string GameId() const;
    std::string PlatformIndependentGameId() const; // returns the game's id for all platforms, in lower case
    /// Returns the address for analytics events; empty if none is set.
    std::string GetDefaultUrlToSendQVA() const;

    void Describe(Fields& f);

    std::string gameName;
    std::string gameIdAndroid, gameIdIOS, gameIdAmazon, gameIdTizen, gameIdTVOS;
    std::string platformIndependentGameId;
    std::string qvaCheckUrl, qvaSendUrlDefaultAndroid, qvaSendUrlDefaultiOS;
    std::string pricingToolUrl, pricingToolUrl_v2;
    std::string gameVariableApiUrl;
    std::string inboxSystemUrl;
    std::string abPluginUrl;
    std::string qrCodeUrlDomain;
    std::string countryUrl;
    std::string newsFeedPluginUrl;
    std::string currencyUrl;
    std::string tickerSystemUrl;
    std::string androidProjectId;
    std::string pushNotificationUrl;
    // At rest: leaderboards of friends in a social network. All leaderboards come from the game's own server.
    std::string leaderboardUrl;
    std::string liveEventsUrl;
    Plateform platform = Plateform::None;
    std::string facebookAppId, facebookAppName, facebookClientToken;
    std::string baseCDNUrlForImages;
    ::GPGSInfo GPGSInfo;
};
