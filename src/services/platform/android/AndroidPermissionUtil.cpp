#include "services/platform/android/AndroidPermissionUtil.h"

#include "engine/base/Fields.h"
#include "engine/net/MainThread.h"
#include "services/logging/Debug.h"
#include "services/platform/android/AndroidNativeManager.h"

#include <algorithm>

using AndroidNativeManager::CallStatic;
using AndroidNativeManager::CLASS_PERMISSION_MANAGER;

void PermissionData::Describe(Fields& f)
{
    MEMBERS(f, name, displayableName, hasAskedAlready, isRequired, canShowRationalDialog);
}

static void ReportWhetherToStart(bool mayStart)
{
    auto callback = AndroidPermissionUtil::onAllRequiredPermissionGrantedCallback;
    if (callback) callback(mayStart);
}

void AndroidPermissionUtil::AskAndroidPermissionsOnStart()
{
    ReportWhetherToStart(IsAllRequiredPermissionsGranted() ||
                         CallStatic<bool>(CLASS_PERMISSION_MANAGER, "askPermissions"));
}

void AndroidPermissionUtil::AskOnlyOptionalPermissions(const std::vector<std::string>& permissionsToAsk)
{
    std::vector<std::string> left = permissionsToAsk;
    std::erase_if(left, [](const std::string& permission) {
        return IsPermissionGranted(permission) || !CanAskPermissionFromUser(permission);
    });
    if (left.empty() && !permissionsToAsk.empty()) {
        Debug::Log("AndroidPermissionUtil.AskOnlyOptionalPermissions()->>Already Asked Once");
        return ReportWhetherToStart(true);
    }
    ReportWhetherToStart(CallStatic<bool>(CLASS_PERMISSION_MANAGER, "askOnlyOptionalPermissions", left));
}

void AndroidPermissionUtil::RequestSelectiveAndroidPermission(const std::string& educationalMsg,
                                                              const std::string& appSettingDialogMsg,
                                                              const std::string& permissionName,
                                                              SelectivePermissionRequestCompleteDelegate callback)
{
    auto answer = CallStatic<std::vector<PermissionData>>(CLASS_PERMISSION_MANAGER, "askSelectivePermission",
                                                          educationalMsg, appSettingDialogMsg, permissionName);
    MainThread::Post([callback = std::move(callback), answer = std::move(answer)] {
        if (callback) callback(answer);
    });
}

bool AndroidPermissionUtil::IsPermissionGranted(const std::string& permission)
{
    return CallStatic<bool>(AndroidNativeManager::CLASS_UTIL, "isPermissionGranted", permission);
}
bool AndroidPermissionUtil::IsAllRequiredPermissionsGranted()
{
    return CallStatic<bool>(CLASS_PERMISSION_MANAGER, "isAllRequiredPermissionsGranted");
}
bool AndroidPermissionUtil::IsAllPermissionsGranted(const std::vector<std::string>& permissions)
{
    return std::all_of(permissions.begin(), permissions.end(), IsPermissionGranted);
}
bool AndroidPermissionUtil::IsAnyPermissionsGranted(const std::vector<std::string>& permissions)
{
    return std::any_of(permissions.begin(), permissions.end(), IsPermissionGranted);
}
bool AndroidPermissionUtil::CanAskPermissionFromUser(const std::string& permissionName)
{
    return CallStatic<bool>(CLASS_PERMISSION_MANAGER, "canAskPermission", permissionName);
}
bool AndroidPermissionUtil::IsPermissionExistInManifest(const std::string& permissionName)
{
    return CallStatic<bool>(CLASS_PERMISSION_MANAGER, "isPermissionExistInManifest", permissionName);
}

bool AndroidPermissionUtil::IsLocationPermissionGranted()
{
    return IsPermissionExistInManifest(PERMISSION_FINE_LOCATION) && IsPermissionGranted(PERMISSION_FINE_LOCATION);
}
bool AndroidPermissionUtil::CanAskLocationPermissionFromUser()
{
    return IsPermissionExistInManifest(PERMISSION_FINE_LOCATION) && CanAskPermissionFromUser(PERMISSION_FINE_LOCATION);
}
