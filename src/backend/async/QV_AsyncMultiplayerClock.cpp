// The server's time, which goes on between its answers and can't be turned by the device's clock.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "engine/scene/Time.h"
#include "services/liveops/QVTimer.h"

#include <cmath>

void QV_AsyncMultiplayer::GetCurrentTime(Text tag)
{
    m_timeAskedAt = Time::RealSinceStart();
    QVTimer::RefreshCurrentTimeFromServer(Bind(this, [this, tag = tag](int64_t millis) {
        if (millis > 0) return TakeTime(millis / 1000, tag);
        const VXException exception{-20, "Timer Failed!", "E_SERVER_ERROR", {}, {}};
        OnFaliure(exception, tag);
        OnCurrentTimeFailureEvent(exception.err_code, exception.err_str, tag);
        if (!IsTimerInitialized()) OnAsyncFailedEvent(exception.err_code, exception.err_str, tag);
    }));
}

void QV_AsyncMultiplayer::TakeTime(int64_t seconds, Text tag)
{
    constexpr int64_t tolerance = 60, longSleep = 600;
    const bool isFirst = !IsTimerInitialized();
    currentTimeInSeconds = static_cast<double>(seconds);
    VXManager::TimeInSeconds = seconds;
    m_clockAdvancedAt = Time::RealSinceStart();
    m_slowSteps = 0;
    runOnFixedDelta = false;
    OnSuccess(tag);
    const int64_t ahead = DateTime::UtcNow().UnixSeconds() - seconds;
    const bool isWrong = std::abs(ahead) > tolerance;
    // After a long sleep the device may still be about to set its own clock: then it is looked at once more.
    const bool mayBeSetSoon = (tag == "pause" || tag == "DateTimeChanged") && m_pauseSeconds > longSleep;
    if (isWrong && !mayBeSetSoon) OnDateTimeMismatched(ahead);
    OnCurrentTimeSuccessEvent(seconds, CurrentDateTime(), tag);
    if (isFirst) OnAsyncSuccessEvent(seconds, tag);
    if (isWrong && mayBeSetSoon) GetCurrentTime("sync");
}

/// A counter that stalls or runs too fast moves the time on by small steps only, until a server tells it again.
void QV_AsyncMultiplayer::AdvanceClock()
{
    constexpr double step = 0.3, fixedDelta = 0.31, slow = 0.45, longestGap = 180.0;
    constexpr int mostSlowSteps = 19;
    if (!IsTimerInitialized()) return;
    const double now = Time::RealSinceStart();
    double gap = std::abs(now - m_clockAdvancedAt);
    if (gap > longestGap && blockTimeHack && !runOnFixedDelta) {
        runOnFixedDelta = true;
        GetCurrentTime("sync");
    }
    if (runOnFixedDelta) gap = std::min(gap, fixedDelta);
    if (gap > step) {
        m_clockAdvancedAt = now;
        currentTimeInSeconds += gap;
        VXManager::TimeInSeconds = TimeInSeconds();
        if (player) player->Update(gap);
        if (gap > slow && blockTimeHack) runOnFixedDelta = ++m_slowSteps > mostSlowSteps;
    }
    if (now - m_timeAskedAt > QV_ServerLayer::AutoSyncDuration && IsNetworkAvailable()) GetCurrentTime("sync");
}

void QV_AsyncMultiplayer::OnPause(bool isPaused)
{
    constexpr double longEnough = 2.0, clockWasMoved = 30.0;
    if (!bIsLoggedIn || std::exchange(m_isPaused, isPaused) == isPaused) return;
    if (isPaused) {
        m_pausedAt = Time::RealSinceStart();
        pauseDateTime = DateTime::UtcNow();
        return;
    }
    m_pauseSeconds = Time::RealSinceStart() - m_pausedAt;
    const double byClock = (DateTime::UtcNow() - pauseDateTime).TotalSeconds();
    const bool wasMoved = std::abs(std::abs(byClock) - m_pauseSeconds) > clockWasMoved;
    m_pauseSeconds = std::max(m_pauseSeconds, std::abs(byClock)); // some counters stand still while a device sleeps
    if (m_pauseSeconds > longEnough) GetCurrentTime(wasMoved ? "DateTimeChanged" : "pause");
    if (wasMoved) OnDateTimeChanged(byClock);
}
