// Calls functions of the device's platform by name: a table of classes and their methods, with the functions that
// answer here.
//
//     bool isGranted = AndroidNativeManager::CallStatic<bool>(CLASS_UTIL, "isPermissionGranted", permission);
//
// Calls never fail for the caller: errors and missing methods are logged, and the result is an empty value.
#pragma once

#include "services/platform/android/AndroidMethod.h"

#include <string_view>
#include <vector>

namespace AndroidNativeManager {

inline constexpr std::string_view CLASS_DEVICE_UTILITIES = "com.quovanegames.plugins.utilities.DeviceUtility";
inline constexpr std::string_view CLASS_UTIL = "com.quovanegames.plugins.utilities.Util";
inline constexpr std::string_view CLASS_PERMISSION_MANAGER = "com.quovanegames.plugins.permission.PermissionManager";

/// Adds methods to a class; existing ones with the same names are replaced. A service that needs other functions of the
/// device adds them itself.
void Add(std::string_view className, const std::vector<AndroidMethod>& methods);

/// Calls a method and returns its result. May be called from any thread if the method allows it.
Json Call(std::string_view className, std::string_view methodName, const Json& arguments);
void LogProblem(std::string_view className, std::string_view methodName, std::string_view problem);

template <class T = void, class... Args>
T CallStatic(std::string_view className, std::string_view methodName, const Args&... args)
{
    Json answer = Call(className, methodName, AndroidMethod::Pack(args...));
    if constexpr (!std::is_void_v<T>) {
        T value{};
        if (Result<void> read = FromJson(answer, value); !read)
            LogProblem(className, methodName, "the answer: " + read.Error());
        return value;
    }
}

/// Writes a line to the device's own log.
void NativeLog(std::string_view message); // At rest: a phone version
void SetNativeLogs(bool value);
/// Returns the path of the game's data folder, without a slash at the end; empty if the device doesn't tell it.
std::string GetAppDataDir();
std::string GetExternalStoragePath();
bool IsAppInPinnedMode(); // At rest: a phone version

}
