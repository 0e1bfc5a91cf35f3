// What the player lets the game do. On a desktop nobody is asked: what the game needs is granted; camera, microphone
// and location, which it has no use for there, are refused. Every request gets its answer on the main thread.
#pragma once

#include <functional>
#include <string>
#include <vector>

class Fields;

struct PermissionData
{
    std::string name; // the permission's
    std::string displayableName;
    bool hasAskedAlready = false;
    bool isRequired = false;
    bool canShowRationalDialog = false; // the player may be told why, and be asked again

    void Describe(Fields& f);
};

namespace AndroidPermissionUtil {

inline constexpr const char* PERMISSION_WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
inline constexpr const char* PERMISSION_CAMERA = "android.permission.CAMERA";
inline constexpr const char* PERMISSION_RECORD_AUDIO = "android.permission.RECORD_AUDIO";
inline constexpr const char* PERMISSION_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
inline constexpr const char* PERMISSION_FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";
inline constexpr const char* PERMISSION_PUSH_NOTIFICATION = "android.permission.POST_NOTIFICATIONS";

/// Told by the next two whether the game may start. Set it before them.
inline std::function<void(bool)> onAllRequiredPermissionGrantedCallback;
void AskAndroidPermissionsOnStart();
/// Those that were granted, or can't be asked for any more, are left out.
void AskOnlyOptionalPermissions(const std::vector<std::string>& permissionsToAsk);

using SelectivePermissionRequestCompleteDelegate = std::function<void(const std::vector<PermissionData>&)>;
/// First the player reads what it is for. When only the device's settings can grant it, he reads the second text.
void RequestSelectiveAndroidPermission(const std::string& educationalMsg, const std::string& appSettingDialogMsg,
                                       const std::string& permissionName,
                                       SelectivePermissionRequestCompleteDelegate callback);

bool IsPermissionGranted(const std::string& permission);
bool IsAllRequiredPermissionsGranted();
bool IsAllPermissionsGranted(const std::vector<std::string>& permissions);
bool IsAnyPermissionsGranted(const std::vector<std::string>& permissions);
bool CanAskPermissionFromUser(const std::string& permissionName);
/// Whether the game is made to use it at all.
bool IsPermissionExistInManifest(const std::string& permissionName);
bool IsLocationPermissionGranted();
bool CanAskLocationPermissionFromUser();

}
