// Two clocks that measure how long something takes, in seconds. Nobody can set them.
#pragma once

#include <chrono>
#include <ctime>

namespace Servers {

/// Returns the processor time of this thread, which doesn't depend on other programs.
inline double WorkTime()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

/// Returns the real time since an unknown moment.
inline double SteadyTime()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}
