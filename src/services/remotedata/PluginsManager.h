// The host of the game's services: one component that exists from their start to the end of the program. The game reads
// its remote variables and data files through it.
#pragma once

#include "engine/scene/Component.h"
#include "services/remotedata/GameBalancingPlugin.h"

class PluginsManager : public Component
{
public:
    /// Returns a remote variable; empty if there is none with that name, and before the service has started. A switch
    /// is on if its value is "1".
    static std::string GetVariableValue(std::string_view variableName)
    {
        return GameBalancingPlugin::GetVariableValue(variableName);
    }
    /// Returns a remote variable as an int, an int64_t or a text; 0 or empty if there is no valid value.
    template <class T> static T GetVariableValue(std::string_view variableName)
    {
        return GameBalancingPlugin::GetVariableValue(variableName, T{});
    }
    /// Returns the downloaded file, or else the packaged one; empty if there is neither. The name includes the
    /// extension. `isLocalFileEncrypted` says whether the packaged file is encrypted.
    static std::string GetFileData(const std::string& fileName, bool isLocalFileEncrypted = false)
    {
        return GameBalancingPlugin::GetFileData(fileName, isLocalFileEncrypted);
    }
    static std::string GetFileData_Bytes(const std::string& fileName)
    {
        return GameBalancingPlugin::GetFileData_Bytes(fileName);
    }

    /// Raised with true when the game pauses or quits, and with false when it continues.
    [[clang::no_destroy]] static inline constinit Event<bool> OnApplicationPaused;
    [[clang::no_destroy]] static inline constinit Event<bool> OnApplicationFocused;
    [[clang::no_destroy]] static inline constinit Event<> OnBeforeApplicationQuit;
    /// Raised if another version of the game ran last time. The files that the old one has downloaded are deleted
    /// afterwards.
    [[clang::no_destroy]] static inline constinit Event<> onBuildVersionChanged;
    /// Raised with a link that leads to a place in the game. If the game was opened with a link, that one is raised
    /// while the services start.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> onDeepLinkActivated;
    static inline std::string launchLink; // the link with which the game was opened; set at the program's start

    static inline std::string gameId; // the game's id at the services, for this platform
    static inline bool hasInitilized = false;
    static inline bool IsApplicationQuit = false; // At rest: code that reads it
    static bool IsBuildVersionChanged() { return isBuildVersionChanged; }

    /// Deletes what was downloaded, so that the next start downloads everything again. There is no backup for
    /// developers: on a desktop, unlike on a phone, they can open the folder themselves.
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
