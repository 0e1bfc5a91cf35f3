// The host of the game's services: one component that lives from their start to the end of the program. The game reads
// its remote variables and data files here.
#pragma once

#include "engine/scene/Component.h"
#include "services/remotedata/GameBalancingPlugin.h"

class PluginsManager : public Component
{
public:
    /// Empty when there is no such variable, and before the service has come up. A switch is on when it says "1".
    static std::string GetVariableValue(std::string_view variableName);
    /// As an int, int64_t or text: 0 or empty when there is none that makes sense.
    template <class T> static T GetVariableValue(std::string_view variableName)
    {
        return GameBalancingPlugin::GetVariableValue(variableName, T{});
    }

    /// By its name with the ending: the downloaded copy, else the packaged one. Empty when there is neither. The flag
    /// says whether the packaged copy is encrypted.
    static std::string GetFileData(const std::string& fileName, bool isLocalFileEncrypted = false);
    static std::string GetFileData_Bytes(const std::string& fileName, bool isLocalFileEncrypted = false);

    /// True when the game pauses and when it quits, false when it goes on.
    static inline auto& OnApplicationPaused = *new Event<bool>;
    static inline auto& OnApplicationFocused = *new Event<bool>;
    static inline auto& OnBeforeApplicationQuit = *new Event<>;
    /// An address that opens the game at a certain place.
    static inline auto& onDeepLinkActivated = *new Event<const std::string&>;

    static inline std::string gameId;
    static inline bool hasInitilized = false;

    /// Forgets what was downloaded, so that the next start fetches everything anew.
    static void DeleteQVPluginsData();
};
