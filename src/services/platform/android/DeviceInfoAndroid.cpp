#include "services/platform/android/DeviceInfoAndroid.h"

#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/android/AndroidNativeManager.h"

template <class T = std::string> static T Ask(std::string_view method)
{
    return AndroidNativeManager::CallStatic<T>(AndroidNativeManager::CLASS_DEVICE_UTILITIES, method);
}

DeviceInfoAndroid& DeviceInfoAndroid::Initialize()
{
    // Never deleted, since objects that are destroyed at the program's end may use it.
    static auto* instance = new DeviceInfoAndroid;
    DeviceInfoManager::Initialize(*instance);
    return *instance;
}

static bool IsNothing(std::string_view answer) { return answer.empty() || Text::ToLower(answer) == "null"; }

std::string DeviceInfoAndroid::Known(std::string_view method)
{
    std::lock_guard guard(m_lock);
    std::string& answer = m_known[std::string(method)];
    if (IsNothing(answer)) answer = Ask(method);
    return answer;
}

std::string DeviceInfoAndroid::GetDeviceUniqueIdentifier()
{
    std::string vendorId = Known("getVendorId");
    return IsNothing(vendorId) ? Known("getAndroidId") : vendorId;
}

int DeviceInfoAndroid::GetDeviceAPILevel() { return Ask<int>("getDeviceAPILevel"); }
std::string DeviceInfoAndroid::GetCPU_ABI1() { return Ask("getCPU_ABI1"); }
std::string DeviceInfoAndroid::GetCPU_ABI2() { return Ask("getCPU_ABI2"); }
int64_t DeviceInfoAndroid::GetMillsecondsSinceBoot() { return static_cast<int64_t>(Time::RealSinceBoot() * 1000.0); }
bool DeviceInfoAndroid::IsIDFATrackingAllowed() { return Ask<bool>("isIDFATrackingAllowed"); }
