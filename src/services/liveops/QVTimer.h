// The time of the game's servers, which players can't change. Until a server has answered, the device's time is used.
#pragma once

#include <cstdint>
#include <functional>

namespace QVTimer {

void Initialize();
/// Takes over a time that a server has sent. Small differences are ignored, since they come from the transfer.
void Take(int64_t millis);
/// Requests the time again. The callback is called once with milliseconds since 1970, or with 0 if no server answers.
/// If a request is running already, it waits for that one.
void RefreshCurrentTimeFromServer(std::function<void(int64_t millis)> callback = {});
int64_t CurrentMilliSeconds();

}
