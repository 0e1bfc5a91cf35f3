/*
 * Records the reports of a start through Reports::Record and keeps each from being repeated: the
 * first launch and the device ids by what QVPlayerPref holds between runs, the game launch by a
 * flag that lasts as long as the process.
 */
#include "services/analytics/DefaultQVAEvent.h"

#include "engine/data/Json.h"
#include "services/analytics/Reports.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

#include <algorithm>

constexpr const char* firstLaunchKey = "first_launch_send";
constexpr const char* firstLaunchValue = "first_launch";
constexpr const char* deviceIdsKey = "QV_Plugins_QVA_Device_ID";

/// Returns the device's model, with the version of its system if that has version numbers.
static std::string DeviceModelTag()
{
    const int level = DeviceInfoManager::GetDeviceAPILevel();
    const std::string model = DeviceInfoManager::GetDeviceModel();
    // Model "X" with level 30 becomes "X|API_Level30".
    return level < 1 ? model : model + "|API_Level" + std::to_string(level);
}

void DefaultQVAEvent::SendFirstLaunch()
{
    if (QVPlayerPref::GetString(firstLaunchKey, "") == firstLaunchValue) return;
    // Stored before the report is recorded, so a report that is switched off now isn't made up for
    // at the next start.
    QVPlayerPref::SetString(firstLaunchKey, firstLaunchValue);
    Reports::Record("SendFirstLaunch", {{"device", DeviceModelTag()}});
}

void DefaultQVAEvent::SendGameLaunch()
{
    static bool wasSent = false;
    if (!std::exchange(wasSent, true)) Reports::Record("SendGameLaunch");
}

/// Returns all ids that the installation has had, the oldest first; empty if they can't be read.
static Json::Members KnownIds()
{
    const std::string text = Util::DecompressToString(QVPlayerPref::GetString(deviceIdsKey, "")).value_or("");
    return Json::ParseObject(text).ValueOr(Json::Object()).AllMembers();
}

void DefaultQVAEvent::SendDeviceIdChanged()
{
    const std::string current = DeviceInfoManager::GetDeviceUniqueIdentifier();
    Json::Members ids = KnownIds();
    // An earlier id that returns is known too, and isn't reported again.
    if (std::ranges::any_of(ids, [&](const auto& known) { return known.second.Text() == current; })) return;
    ids.emplace_back(std::to_string(ids.size() + 1), current);
    QVPlayerPref::SetString(deviceIdsKey, Util::CompressToString(Json(ids).Write()).value_or(""));
    // A single id is the first one known, so there is no change to report. The same holds if the
    // older ids couldn't be read.
    if (ids.size() > 1) Reports::Record("SendDeviceIdChangedQVAEvent", {{"ids", ids}});
}
