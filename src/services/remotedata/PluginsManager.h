// The host of the game's services: one component that lives from their start to the end of the program. The game reads
// its remote variables and data files here.
#pragma once

#include "engine/scene/Component.h"
#include "services/remotedata/GameBalancingPlugin.h"

class PluginsManager : public Component
{
public:
    /// Empty when there is no such variable, and before the service has come up. A switch is on when it says "1".
    static std::string GetVariableValue(std::string_view variableName)
    {
        return GameBalancingPlugin::GetVariableValue(variableName);
    }
    /// As an int, int64_t or text: 0 or empty when there is none that makes sense.
    template <class T> static T GetVariableValue(std::string_view variableName)
    {
        return GameBalancingPlugin::GetVariableValue(variableName, T{});
    }
    /// By its name with the ending: the downloaded copy, else the packaged one. Empty when there is neither. The flag
    /// says whether the packaged copy is encrypted; bytes are never decrypted.
    static std::string GetFileData(const std::string& fileName, bool isLocalFileEncrypted = false)
    {
        return GameBalancingPlugin::GetFileData(fileName, isLocalFileEncrypted);
    }
    static std::string GetFileData_Bytes(const std::string& fileName)
    {
        return GameBalancingPlugin::GetFileData_Bytes(fileName);
    }

    /// True when the game pauses and when it quits, false when it goes on.
    [[clang::no_destroy]] static inline constinit Event<bool> OnApplicationPaused;
    [[clang::no_destroy]] static inline constinit Event<bool> OnApplicationFocused;
    [[clang::no_destroy]] static inline constinit Event<> OnBeforeApplicationQuit;
    /// Another version of the game runs than last time. What the old one downloaded is about to go.
    [[clang::no_destroy]] static inline constinit Event<> onBuildVersionChanged;
    /// An address that leads to some place in the game. The one that the game was opened with comes while the host
    /// starts.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> onDeepLinkActivated;
    static inline std::string launchLink; // for the program's start

    static inline std::string gameId; // at the services, for this platform
    static inline bool hasInitilized = false;
    static inline bool IsApplicationQuit = false;
    static bool IsBuildVersionChanged() { return isBuildVersionChanged; }

    /// Forgets what was downloaded, so that the next start fetches everything anew.
    static void DeleteQVPluginsData();

    void OnCreated() override;
    void OnPause(bool isPaused) override;
    void OnFocus(bool hasFocus) override;
    void OnQuit() override;

protected:
    static inline Ref<PluginsManager> _instance;

private:
    static bool CheckIfBuildVersionChanged();
    static inline bool isBuildVersionChanged = false;
};
