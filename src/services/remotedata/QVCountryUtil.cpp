#include "services/remotedata/QVCountryUtil.h"

#include "engine/base/Event.h"
#include "engine/base/program/Guarded.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "services/logging/Debug.h"
#include "services/platform/Device.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

#include <utility>

constexpr const char* PREF_KEY_COUNTRY_NAME = "QV_PLUGINS_COUNTRY_NAME";
constexpr const char* PREF_KEY_COUNTRY_CODE = "QV_PLUGINS_COUNTRY_CODE";
constexpr const char* PREF_KEY_LAST_SERVER_HIT = "QV_COUNTRY_LAST_SERVER_HIT";

using OnLocation = std::function<void(const std::string& name, const std::string& code)>;
static std::vector<OnLocation> s_waiting; // callbacks that wait for the current request
static bool s_isRequestInProgress = false;

static int64_t Now() { return Util::GetMilliSeconds(DateTime::UtcNow()); }

static bool CanRefreshUserCountryFromServer()
{
    std::string days = GameBalancingPlugin::GetVariableValue("QV_COUNTRY_SERVER_REFRESH_DAYS");
    double period = Text::ToDouble(days).value_or(0.0) * 86'400'000.0;
    return period > 0.0 && Util::HasPassed(Json(period).Int64(), QVPlayerPref::GetLong(PREF_KEY_LAST_SERVER_HIT, 0));
}

namespace {

struct Location
{
    std::string name, code;
    bool IsComplete() const { return !name.empty() && !code.empty(); }
};

const std::string& Url() { return ProjectManager::GetInstance().countryUrl; }

Location Known()
{
    Location kept{QVPlayerPref::GetString(PREF_KEY_COUNTRY_NAME, ""),
                  QVPlayerPref::GetString(PREF_KEY_COUNTRY_CODE, "")};
    if (kept.IsComplete() || !Url().empty()) return kept;
    return {Text::ToUpper(Device::CountryName()), Device::CountryCode()};
}

void Keep(const char* key, const std::string& value)
{
    if (!value.empty()) QVPlayerPref::SetString(key, value);
}

void OnAnswer(const WebHeaders& headers)
{
    Location location{Text::ToUpper(headers.Get("country_name")), Text::ToUpper(headers.Get("country_code"))};
    Debug::LogFormat("QVCountryUtil.RequestForUserLocation->>CountryCode: {0}", location.code);
    Keep(PREF_KEY_COUNTRY_NAME, location.name);
    Keep(PREF_KEY_COUNTRY_CODE, location.code);
    if (location.IsComplete()) QVPlayerPref::SetLong(PREF_KEY_LAST_SERVER_HIT, Now());
    s_isRequestInProgress = false;
    Location known = Known();
    for (const OnLocation& callback : std::exchange(s_waiting, {}))
        Guarded([&] { callback(known.name, known.code); }, [] { return "when the country was told"; });
}

void RequestIfUnknown(const std::string& value)
{
    if (value.empty() && !Url().empty()) QVCountryUtil::UpdateUserLocation();
}

}

void QVCountryUtil::Initialize()
{
    // Initialises again when the server's variables arrive, since they determine how long an answer is valid.
    static const Connection connection = GameBalancingPlugin::OnGameBalancingInitializeComplete.Connect(Initialize);
    if (!Known().IsComplete() || CanRefreshUserCountryFromServer()) UpdateUserLocation();
}

std::string QVCountryUtil::GetCountry()
{
    std::string name = Known().name;
    RequestIfUnknown(name);
    return name;
}
std::string QVCountryUtil::GetCountryCode()
{
    std::string code = Known().code;
    RequestIfUnknown(code);
    return code;
}

void QVCountryUtil::GetCountryName_Callback(std::function<void(const std::string&)> callback)
{
    std::string name = Known().name;
    if (!callback) return RequestIfUnknown(name);
    if (!name.empty()) return callback(name);
    UpdateUserLocation([callback](const std::string& told, const std::string&) { callback(told); });
}
void QVCountryUtil::GetCountryCode_Callback(std::function<void(const std::string&)> callback)
{
    std::string code = Known().code;
    if (!callback) return RequestIfUnknown(code);
    if (!code.empty()) return callback(code);
    UpdateUserLocation([callback](const std::string&, const std::string& told) { callback(told); });
}

void QVCountryUtil::UpdateUserLocation(OnLocation callback)
{
    if (callback) s_waiting.push_back(std::move(callback));
    if (std::exchange(s_isRequestInProgress, true)) return;
    NetworkUtil::HeadRequest(Url(), OnAnswer, "QVCountryUtil.RequestForUserLocation()->>");
}
