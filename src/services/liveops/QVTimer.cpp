#include "services/liveops/QVTimer.h"

#include "engine/data/DateTime.h"
#include "engine/scene/Time.h"
#include "services/liveops/QVInternet.h"

#include <cstdlib>
#include <utility>
#include <vector>

namespace {

int64_t told = 0;    // the latest time that a server has told, in milliseconds since 1970; 0: none has answered
double toldOn = 0.0; // when the servers' latest time was received, in seconds since the program's start
std::vector<std::function<void(int64_t)>> waiting;
auto& asked = *new Ref<QVInternet>; // the object that asks the servers; null while no request is running

void Set(int64_t millis)
{
    told = millis;
    toldOn = Time::RealSinceStart();
}

/// Asks all servers for the time, up to `triesLeft` times if none answers.
void Ask(int triesLeft)
{
    asked = QVInternet::Instance();
    asked->GetCurrentTimeMillisFromServer([triesLeft](int64_t millis) {
        if (millis < 1 && triesLeft > 1) return Ask(triesLeft - 1);
        if (millis > 0) Set(millis);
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
    constexpr int64_t tolerance = 10'000;
    if (millis > 0 && (told == 0 || std::abs(millis - CurrentMilliSeconds()) > tolerance)) Set(millis);
}

void QVTimer::RefreshCurrentTimeFromServer(std::function<void(int64_t)> callback)
{
    constexpr int tries = 3;
    if (callback) waiting.push_back(std::move(callback));
    if (!asked) Ask(tries);
}

int64_t QVTimer::CurrentMilliSeconds()
{
    if (told == 0) return DateTime::UtcNow().UnixMilliseconds();
    return told + static_cast<int64_t>((Time::RealSinceStart() - toldOn) * 1000.0);
}
