/*
 * Keeps a table of functions under keys of class and method, and calls them by name. Add fills the
 * table; Call finds a function, runs it with the packed arguments and turns a failure into a log
 * line and an empty value. The functions at the end are short forms that go through the same
 * table, so they depend on methods added earlier.
 */
#include "services/platform/android/AndroidNativeManager.h"

#include "engine/base/program/Log.h"

#include <map>
#include <memory>
#include <mutex>

namespace {

struct Table
{
    std::mutex lock;
    // the functions that can be called by name, by class and method
    std::map<std::string, std::shared_ptr<const AndroidMethod>> methods;
};
Table& Get()
{
    // Created on first use and never deleted, so calls still work while the program ends.
    static auto* table = new Table;
    return *table;
}

std::string KeyOf(std::string_view className, std::string_view methodName)
{
    return std::string(className) + "." + std::string(methodName);
}

// The shared pointer keeps the function alive after the lock is released, even if Add replaces it
// meanwhile. As it then runs without the lock, it may itself call Add or Call.
std::shared_ptr<const AndroidMethod> Find(std::string_view className, std::string_view methodName)
{
    std::lock_guard guard(Get().lock);
    auto found = Get().methods.find(KeyOf(className, methodName));
    return found == Get().methods.end() ? nullptr : found->second;
}

}

void AndroidNativeManager::Add(std::string_view className, const std::vector<AndroidMethod>& methods)
{
    std::lock_guard guard(Get().lock);
    for (const AndroidMethod& method : methods)
        Get().methods[KeyOf(className, method.name)] = std::make_shared<const AndroidMethod>(method);
}

void AndroidNativeManager::LogProblem(std::string_view className, std::string_view methodName, std::string_view problem)
{
    Log::Error(KeyOf(className, methodName) + ": " + std::string(problem));
}

Json AndroidNativeManager::Call(std::string_view className, std::string_view methodName, const Json& arguments)
{
    // This failure stands unless a method is found, so a missing method is logged in the same way
    // as one that fails.
    Result<Json> answer = Failure{"the device has no such method"};
    try {
        if (auto method = Find(className, methodName)) answer = method->call(arguments);
    } catch (const std::exception& failure) {
        // An exception becomes an ordinary failure here, so that it doesn't reach the caller.
        answer = Failure{failure.what()};
    }
    if (!answer) LogProblem(className, methodName, answer.Error());
    return std::move(answer).ValueOr({});
}

void AndroidNativeManager::NativeLog(std::string_view message)
{
    CallStatic(CLASS_UTIL, "printLog", "QVPlugins_Native->>", message);
}
void AndroidNativeManager::SetNativeLogs(bool value) { CallStatic(CLASS_UTIL, "setDebugFlag", value); }
// The text is empty if the call fails; QVEngineManager then uses the game's own storage folder.
std::string AndroidNativeManager::GetAppDataDir() { return CallStatic<std::string>(CLASS_UTIL, "getAppDataDir"); }
std::string AndroidNativeManager::GetExternalStoragePath()
{
    return CallStatic<std::string>(CLASS_UTIL, "getExternalStoragePath");
}
bool AndroidNativeManager::IsAppInPinnedMode() { return CallStatic<bool>(CLASS_UTIL, "isAppInPinnedMode"); }
