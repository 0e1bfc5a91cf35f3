#include "backend/async/ServerClock.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/PastMoment.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "engine/scene/Time.h"
#include "services/liveops/QVTimer.h"

#include <cmath>

void ServerClock::RequestTime(Tag tag)
{
    m_askedAt = Time::RealSinceStart();
    QVTimer::RefreshCurrentTimeFromServer(Bind(&m_backend, [this, tag = tag](int64_t millis) {
        if (millis > 0) return ReceiveTime(millis / 1000, tag);
        const VXException exception{-20, "Timer Failed!", "E_SERVER_ERROR", {}, {}};
        OnFailureEvent(exception, tag);
        OnCurrentTimeFailureEvent(exception.err_code, exception.err_str, tag);
        if (now == 0.0) OnAsyncFailedEvent(exception.err_code, exception.err_str, tag);
    }));
}

void ServerClock::ReceiveTime(int64_t seconds, Tag tag)
{
    constexpr int64_t tolerance = 60, longSleep = 600;
    const bool isFirst = now == 0.0;
    const double toldBefore = std::exchange(m_toldAt, Time::RealSinceStart());
    // the game's clock is right from now on: the server has told the time for the first time, or the server's clock was
    // put back
    if (isFirst || seconds < VXManager::TimeInSeconds - tolerance)
        PastMoment::clockIsRightSince = seconds - static_cast<int64_t>(std::ceil(m_toldAt - toldBefore));
    now = static_cast<double>(seconds);
    VXManager::TimeInSeconds = seconds;
    m_advancedAt = m_toldAt;
    m_slowSteps = 0;
    runOnFixedDelta = false;
    OnSuccessEvent(tag);
    const int64_t ahead = DateTime::UtcNow().UnixSeconds() - seconds;
    const bool isWrong = std::abs(ahead) > tolerance;
    // After a long sleep, the device may be about to correct its clock, so the server's time is requested once more
    // later.
    const bool mayBeSetSoon = (tag == "pause" || tag == "DateTimeChanged") && m_pauseSeconds > longSleep;
    if (isWrong && !mayBeSetSoon) OnDateTimeMismatched(ahead);
    OnCurrentTimeSuccessEvent(seconds, DateTime::FromUnixSeconds(now), tag);
    if (isFirst) OnAsyncSuccessEvent(seconds, tag);
    if (isWrong && mayBeSetSoon) RequestTime("sync");
}

/// Adds to the server's time what has passed since the last call. If the device's counter runs too fast, the time only
/// advances by small steps until a server tells it again.
void ServerClock::Advance()
{
    constexpr double step = 0.3, fixedDelta = 0.31, slow = 0.45, longestGap = 180.0;
    constexpr int mostSlowSteps = 19;
    if (now == 0.0) return;
    const double counter = Time::RealSinceStart();
    double gap = std::abs(counter - m_advancedAt);
    if (gap > longestGap && blockTimeHack && !runOnFixedDelta) {
        runOnFixedDelta = true;
        RequestTime("sync");
    }
    if (runOnFixedDelta) gap = std::min(gap, fixedDelta);
    if (gap > step) {
        m_advancedAt = counter;
        now += gap;
        VXManager::TimeInSeconds = static_cast<int64_t>(now);
        if (m_backend.player) m_backend.player->Update(gap);
        if (gap > slow && blockTimeHack) runOnFixedDelta = ++m_slowSteps > mostSlowSteps;
    }
    if (counter - m_askedAt > QV_ServerLayer::AutoSyncDuration && m_backend.IsNetworkAvailable()) RequestTime("sync");
}

void ServerClock::OnPause(bool isPaused)
{
    constexpr double longEnough = 2.0, clockWasMoved = 30.0;
    if (std::exchange(m_isPaused, isPaused) == isPaused) return;
    if (isPaused) {
        m_pausedAt = Time::RealSinceStart();
        pauseDateTime = DateTime::UtcNow();
        return;
    }
    m_pauseSeconds = Time::RealSinceStart() - m_pausedAt;
    const double byClock = (DateTime::UtcNow() - pauseDateTime).TotalSeconds();
    const bool wasMoved = std::abs(std::abs(byClock) - m_pauseSeconds) > clockWasMoved;
    // the longer of two measurements is right, since some counters stand still while a device sleeps
    m_pauseSeconds = std::max(m_pauseSeconds, std::abs(byClock));
    if (m_pauseSeconds > longEnough) RequestTime(wasMoved ? "DateTimeChanged" : "pause");
    if (wasMoved) OnDateTimeChanged(byClock);
}
