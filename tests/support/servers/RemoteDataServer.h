// A service with game variables for tests, and a game that loads them.
#pragma once

#include "engine/data/Json.h"
#include "engine/data/bytes/Compression.h"
#include "services/Services.h"
#include "services/remotedata/QVPluginsManager.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/ProjectManager.h"
#include "support/Frames.h"
#include "support/servers/StandInServer.h"

#include <gmock/gmock.h>

struct RemoteDataServer : StandInServer
{
    static std::string Packed(const std::string& text) { return *CryptoUtil::EncryptBytes(Compression::Deflate(text)); }

    /// Sets what the service answers at this path from now on.
    void Answer(const std::string& json, const std::string& path = "/variables")
    {
        On(path, StandInReply{.body = *CryptoUtil::EncryptData(json)});
    }
    /// An entry for the service's list of files.
    std::string File(const std::string& name, const std::string& version, const std::string& url) const
    {
        Json file = Json::Object();
        file.Set("name", name);
        file.Set("md5", version);
        file.Set("cdnUrl", url);
        file.Set("isRequiredOnLaunch", 1);
        file.Set("isEncrypted", "yes");
        file.Set("isCompressed", "yes");
        file.Set("isContentInBytes", true);
        return file.Write();
    }
};

inline void StartServices(const std::string& gameVariableApiUrl)
{
    Services::Start();
    ProjectManager::GetInstance().gameVariableApiUrl = gameVariableApiUrl;
    QVPluginsManager::Initialize();
}

/// Runs frames until the game can read the variables. The listed files may still be on their way.
inline bool InitializeGameBalancing(double seconds = 10.0)
{
    bool isDone = false;
    GameBalancingPlugin::Initialize("English", false, [&] { isDone = true; }, true);
    return RunFramesUntil([&] { return isDone; }, seconds);
}
