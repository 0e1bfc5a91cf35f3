// How long this thread has worked, in seconds: it doesn't matter what else the machine does.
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
