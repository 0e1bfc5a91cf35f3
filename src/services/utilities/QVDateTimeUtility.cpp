/*
 * Keeps a clock that starts from the date header of a server's answer and advances by the time
 * since the program's start. Initialize must be called to fetch the date; until a valid one
 * arrives, the device's clock is used.
 */
#include "services/utilities/QVDateTimeUtility.h"

#include "engine/net/WebRequest.h"
#include "engine/scene/Time.h"
#include "services/logging/Debug.h"
#include "services/utilities/ServiceSettings.h"

namespace {

struct Reference
{
    DateTime dateTimeUtc;
    double takenAt = 0.0; // seconds since the start
};
std::optional<Reference> reference;

}

void QVDateTimeUtility::Initialize()
{
    const std::string& url = ServiceSettings::Get().serverDateUrl;
    if (url.empty()) return Debug::Log("no server is set to ask for the date");
    WebRequest::Head(url).Send({}, [](const WebResponse& response) {
        std::optional<DateTime> date = DateTime::Parse(response.headers.Get("date"));
        if (date)
            reference = {*date, Time::RealSinceStart()};
        else
            Debug::LogException("the server told no date");
    });
}

DateTime QVDateTimeUtility::GetCurrentUTCTime()
{
    if (!reference) return DateTime::UtcNow();
    // A date of 12:00:00 taken at second 30 gives 12:01:05 at second 95, even if the device's
    // clock was changed meanwhile.
    return reference->dateTimeUtc + TimeSpan::FromSeconds(Time::RealSinceStart() - reference->takenAt);
}

DateTime QVDateTimeUtility::GetCurrentLocalTime() { return GetCurrentUTCTime().ToLocal(); }
