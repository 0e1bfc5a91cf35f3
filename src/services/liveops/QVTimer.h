// The time of the game's servers, which players can't change. Until a server has answered, the device's time is used.
#pragma once

#include <cstdint>
#include <functional>

namespace QVTimer {

void Initialize();
/// Sets the game's clock to a server's time, in milliseconds since 1970. If the clock differs by little, it stays: the
/// time took a moment to arrive.
void Take(int64_t millis);
/// Requests the time again. The callback is called once with milliseconds since 1970, or with 0 if no server answers.
/// If a request is running already, it waits for that one.
void RefreshCurrentTimeFromServer(std::function<void(int64_t millis)> callback = {});
int64_t CurrentMilliSeconds();

}
