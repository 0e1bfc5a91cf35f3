/*
 * Works out the time from the server's last time plus the seconds that the program has run since,
 * and so doesn't read the device's clock once it is set.
 */
#include "services/liveops/Timer.h"

#include "engine/data/DateTime.h"
#include "engine/scene/Time.h"

#include <cstdlib>

void Internet::Timer::StartStopwatch(int64_t serverTimeInMillis)
{
    initialServerTime = serverTimeInMillis;
    m_startedAt = Time::RealSinceStart();
}

bool Internet::Timer::ShouldUpdate(int64_t currentMillisFromServer) const
{
    constexpr int64_t tolerance = 10'000;
    if (currentMillisFromServer < 1) return false;
    // If the clock shows 1,005,000, a server time of 1,012,000 is ignored, but 1,016,000 is 11,000
    // away and calls for an update.
    return initialServerTime < 1 || std::abs(currentMillisFromServer - CurrentMilliSeconds()) > tolerance;
}

int64_t Internet::Timer::CurrentMilliSeconds() const
{
    if (initialServerTime < 1) return DateTime::UtcNow().UnixMilliseconds();
    return initialServerTime + static_cast<int64_t>((Time::RealSinceStart() - m_startedAt) * 1000.0);
}
