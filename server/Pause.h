// For threads that do something regularly until they are told to end.
#pragma once

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <stop_token>

namespace Servers {

/// Waits for this time. Returns false at once when the thread is to end.
inline bool Pause(const std::stop_token& stop, std::chrono::milliseconds time)
{
    std::mutex lock;
    std::unique_lock guard(lock);
    std::condition_variable_any wakes;
    return !wakes.wait_for(guard, stop, time, [&] { return stop.stop_requested(); });
}

}
