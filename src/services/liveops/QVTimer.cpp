#include "services/liveops/QVTimer.h"

#include "services/liveops/QVInternet.h"
#include "services/liveops/Timer.h"

#include <utility>
#include <vector>

namespace {

Internet::Timer timer;
std::vector<std::function<void(int64_t)>> waiting;
auto& asked = *new Ref<QVInternet>; // while it looks for the answer

/// Three passes over the servers in all.
void Ask(int triesLeft)
{
    asked = QVInternet::Instance();
    asked->GetCurrentTimeMillisFromServer([triesLeft](int64_t millis) {
        if (millis < 1 && triesLeft > 1) return Ask(triesLeft - 1);
        if (millis > 0) timer.StartStopwatch(millis);
        asked = {};
        for (const auto& callback : std::exchange(waiting, {})) callback(millis);
    });
}

}

void QVTimer::Initialize()
{
    if (QVInternet::HasServers()) RefreshCurrentTimeFromServer();
}

void QVTimer::Take(int64_t millis)
{
    if (timer.ShouldUpdate(millis)) timer.StartStopwatch(millis);
}

void QVTimer::RefreshCurrentTimeFromServer(std::function<void(int64_t)> callback)
{
    constexpr int tries = 3;
    if (callback) waiting.push_back(std::move(callback));
    if (!asked) Ask(tries);
}

int64_t QVTimer::CurrentMilliSeconds() { return timer.CurrentMilliSeconds(); }
