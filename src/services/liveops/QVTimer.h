// The time of the game's servers, which no player can set. While no server has told it, it is the device's.
#pragma once

#include <cstdint>
#include <functional>

namespace QVTimer {

void Initialize();
/// A server says so. Small differences come from the way there and back.
void Take(int64_t millis);
/// Asks anew. Called back once with milliseconds since 1970, or with 0 when no server tells; requests that come
/// meanwhile wait for the same answer.
void RefreshCurrentTimeFromServer(std::function<void(int64_t millis)> callback = {});
int64_t CurrentMilliSeconds();

}
