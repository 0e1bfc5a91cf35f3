// Returns the processor time of this thread in seconds, which doesn't depend on other programs.
#pragma once

#include <ctime>

namespace Servers {

inline double WorkTime()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}
