/*
 * Finds the player's country from the headers of a web answer and stores it with the time of the
 * request. UpdateGeoLocation collects callbacks and either uses the stored answer or starts Ask,
 * which goes through the addresses in order. Both ways end in Finish, which answers all waiting
 * callbacks.
 */
#include "services/platform/QVGeoLocationHelper.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Guarded.h"
#include "engine/data/DateTime.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebRequest.h"
#include "services/utilities/QVJsonHelper.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/ServiceSettings.h"

#include <utility>

constexpr const char* dataKey = "QV_GEO_LOCATION_DATA";
constexpr const char* timeKey = "QV_GEO_LOCATION_LAST_REQUEST_TIME";

void QVGeoLocationInfo::Describe(Fields& f)
{
    f("CountryCode", CountryCode).Key("country_code");
    f("CountryName", CountryName).Key("country_name");
}

std::optional<QVGeoLocationInfo> QVGeoLocationInfo::LoadFromPlayerPrefs()
{
    return QVJsonHelper::Deserialize<QVGeoLocationInfo>(QVPlayerPref::GetString(dataKey, ""));
}
void QVGeoLocationInfo::SaveInPlayerPrefs() const { QVPlayerPref::SetString(dataKey, QVJsonHelper::Serialize(*this)); }

QVGeoLocationHelper::QVGeoLocationHelper(std::string contryUrl, std::string fallbackCountryUrl,
                                         float requestTimeoutSeconds)
    : m_urls{std::move(contryUrl), std::move(fallbackCountryUrl)}, m_requestTimeoutSeconds(requestTimeoutSeconds),
      m_info(QVGeoLocationInfo::LoadFromPlayerPrefs())
{}

// The object is never deleted, since requests and posted actions keep a pointer to it.
QVGeoLocationHelper& QVGeoLocationHelper::Default()
{
    static auto* helper = [] {
        const std::string& network = ServiceSettings::Get().contentNetworkUrl;
        return new QVGeoLocationHelper(network.empty() ? "" : network + "/data.txt", network);
    }();
    return *helper;
}

// Compares local calendar days, not hours: after a request at 23:50, the next is allowed at 00:00.
// A time that is missing or can't be parsed also allows one.
bool QVGeoLocationHelper::CanRequestForUserLocation()
{
    std::optional<DateTime> last = DateTime::Parse(QVPlayerPref::GetString(timeKey, ""));
    return !last || last->ToLocal().Date() != DateTime::Now().Date();
}

void QVGeoLocationHelper::UpdateGeoLocation(std::function<void(const Answer&)> callback)
{
    // The list also marks a running request: it is filled before the check and emptied only by
    // Finish, so a size above 1 means that an answer is already on its way.
    m_waiting.push_back(std::move(callback));
    if (m_waiting.size() > 1) return; // waits for the running request, which answers all callbacks
    if (m_info && !CanRequestForUserLocation())
        MainThread::Post([this] { Finish(); });
    else
        Ask(0);
}

void QVGeoLocationHelper::Ask(size_t urlIndex)
{
    while (urlIndex < m_urls.size() && m_urls[urlIndex].empty()) ++urlIndex;
    // No address is left, so m_info keeps its last value. Posting keeps the callback in a later
    // frame even if all addresses are empty.
    if (urlIndex == m_urls.size()) return MainThread::Post([this] { Finish(); });
    WebRequest request = WebRequest::Head(m_urls[urlIndex]);
    request.timeoutSeconds = m_requestTimeoutSeconds;
    request.Send({}, [this, urlIndex](const WebResponse& response) {
        QVGeoLocationInfo told{response.headers.Get("country_code"), response.headers.Get("country_name")};
        // A successful answer that lacks either header counts as a failure, and the next address
        // is asked.
        if (!response.IsSuccess() || told.CountryCode.empty() || told.CountryName.empty()) return Ask(urlIndex + 1);
        m_info = told;
        told.SaveInPlayerPrefs();
        // Stored only after a usable answer, so a failed attempt can be repeated on the same day.
        QVPlayerPref::SetString(timeKey, DateTime::Now().ToText("O"));
        Finish();
    });
}

void QVGeoLocationHelper::Finish()
{
    // The list is emptied first, so a callback that calls UpdateGeoLocation starts a new round
    // instead of changing the list during the loop.
    for (const auto& callback : std::exchange(m_waiting, {}))
        Guarded([&] { callback(m_info); }, [] { return "when the country was told"; });
}
