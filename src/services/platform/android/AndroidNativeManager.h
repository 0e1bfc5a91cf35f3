// Calls by name into the device's own side of the game: one table of classes, their methods and what answers here.
//
//     bool isGranted = AndroidNativeManager::CallStatic<bool>(CLASS_UTIL, "isPermissionGranted", permission);
//
// No call fails to its caller: what isn't there or goes wrong is logged and answered with an empty value.
#pragma once

#include "services/platform/android/AndroidMethod.h"

#include <string_view>
#include <vector>

namespace AndroidNativeManager {

inline constexpr std::string_view CLASS_DEVICE_UTILITIES = "com.quovanegames.plugins.utilities.DeviceUtility";
inline constexpr std::string_view CLASS_UTIL = "com.quovanegames.plugins.utilities.Util";
inline constexpr std::string_view CLASS_PERMISSION_MANAGER = "com.quovanegames.plugins.permission.PermissionManager";

/// Adds methods to a class, in place of those of the same name. A service that needs more of the device brings its own.
void Add(std::string_view className, const std::vector<AndroidMethod>& methods);

/// From any thread, where the method allows it.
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

/// A line for the device's own log.
void NativeLog(std::string_view message);
void SetNativeLogs(bool value);
/// Without a slash at their ends; empty when there is no answer.
std::string GetAppDataDir();
std::string GetExternalStoragePath();
bool IsAppInPinnedMode();

}
