// The permissions that the player gives to the game. On a desktop, no questions are shown: what the game needs is
// granted, while camera, microphone and location are refused, since it doesn't need them there. Every request is
// answered on the main thread.
#pragma once

#include <functional>
#include <string>
#include <vector>

class Fields;

struct PermissionData
{
    std::string name; // the permission's name
    std::string displayableName;
    bool hasAskedAlready = false;
    bool isRequired = false;
    // whether the player may be told why the game needs the permission, and asked again
    bool canShowRationalDialog = false;

    void Describe(Fields& f);
};

namespace AndroidPermissionUtil {

inline constexpr const char* PERMISSION_WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
inline constexpr const char* PERMISSION_CAMERA = "android.permission.CAMERA";
inline constexpr const char* PERMISSION_RECORD_AUDIO = "android.permission.RECORD_AUDIO";
inline constexpr const char* PERMISSION_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
inline constexpr const char* PERMISSION_FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";
inline constexpr const char* PERMISSION_PUSH_NOTIFICATION = "android.permission.POST_NOTIFICATIONS";

/// Called when the player has answered one of the next two functions; the bool says whether the game may start. Must be
/// set before calling them.
inline std::function<void(bool)> onAllRequiredPermissionGrantedCallback;
void AskAndroidPermissionsOnStart();
/// Asks the player for these permissions, without those that are granted already or can't be asked for any more.
void AskOnlyOptionalPermissions(const std::vector<std::string>& permissionsToAsk);

using SelectivePermissionRequestCompleteDelegate = std::function<void(const std::vector<PermissionData>&)>;
/// Asks the player for a permission, after a text that says why it is needed. If only the device's settings can grant
/// it, the second text is shown instead.
void RequestSelectiveAndroidPermission(const std::string& educationalMsg, const std::string& appSettingDialogMsg,
                                       const std::string& permissionName,
                                       SelectivePermissionRequestCompleteDelegate callback); // At rest: a phone version

bool IsPermissionGranted(const std::string& permission);
bool IsAllRequiredPermissionsGranted();
bool IsAllPermissionsGranted(const std::vector<std::string>& permissions); // At rest: a phone version
bool IsAnyPermissionsGranted(const std::vector<std::string>& permissions); // At rest: a phone version
bool CanAskPermissionFromUser(const std::string& permissionName);
/// Whether this build of the game can use the permission at all.
bool IsPermissionExistInManifest(const std::string& permissionName);
bool IsLocationPermissionGranted();      // At rest: a phone version
bool CanAskLocationPermissionFromUser(); // At rest: a phone version

}
