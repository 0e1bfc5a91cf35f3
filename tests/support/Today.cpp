// Sets the date on which tests run, so that none fails on certain dates: a Saturday between Christmas and New Year,
// with an offer in the news and all calendars running. TODAY="2028-02-29 23:55" (UTC) chooses another. Time goes on
// from there, in the tests and in all programs that they start; clocks that only measure durations stay as they are.
// This is a library that is loaded before the system's own (see GameProgram).
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <dlfcn.h>
#include <string>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <time.h>
#include <unistd.h>

constexpr const char *usual = "2026-12-26 12:00", *inherited = "KRAVIX_TEST_CLOCK";

/// Reads the time without a lock. Null until this library is initialised: sanitizers ask for the time before that, and
/// while they hold their locks.
static decltype(&clock_gettime) s_quickRead = nullptr;

static int ReadSystemClock(clockid_t clock, timespec* now)
{
    return s_quickRead ? s_quickRead(clock, now) : static_cast<int>(syscall(SYS_clock_gettime, clock, now));
}

/// Seconds from the real date to the chosen one. Programs that a test starts inherit the test's clock.
static time_t FindShift()
{
    s_quickRead = reinterpret_cast<decltype(&clock_gettime)>(dlsym(RTLD_NEXT, "clock_gettime"));
    if (const char* known = std::getenv(inherited)) return std::atoll(known);
    const char* asked = std::getenv("TODAY");
    tm day{};
    const char* end = strptime(asked ? asked : usual, "%Y-%m-%d", &day);
    if (end && *end) end = strptime(end, " %H:%M", &day);
    if (!end || *end) {
        std::fprintf(stderr, "TODAY=\"%s\" is no day such as \"%s\"\n", asked, usual);
        std::_Exit(2);
    }
    timespec now{};
    ReadSystemClock(CLOCK_REALTIME, &now);
    const time_t shift = timegm(&day) - now.tv_sec;
    setenv(inherited, std::to_string(shift).c_str(), 1);
    return shift;
}
static const time_t shift = FindShift();

extern "C" int clock_gettime(clockid_t clock, timespec* now) noexcept
{
    const int result = ReadSystemClock(clock, now);
    if (result == 0 && clock == CLOCK_REALTIME) now->tv_sec += shift;
    return result;
}
extern "C" time_t time(time_t* seconds) noexcept
{
    timespec now{};
    clock_gettime(CLOCK_REALTIME, &now);
    if (seconds) *seconds = now.tv_sec;
    return now.tv_sec;
}
extern "C" int gettimeofday(timeval* time, void*) noexcept
{
    timespec now{};
    const int result = clock_gettime(CLOCK_REALTIME, &now);
    *time = {.tv_sec = now.tv_sec, .tv_usec = now.tv_nsec / 1000};
    return result;
}

// Returns the system's own function of this name, which the functions below call before they change its result. They
// shift the times of files, since files keep the real time.

template <class Function> static Function* TheSystems(const char* name, Function*)
{
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

#define SHIFT_TIMES_OF(function, Where)                                                                                \
    extern "C" int function(Where where, struct stat* file) noexcept                                                   \
    {                                                                                                                  \
        static auto* const read = TheSystems(#function, &function);                                                    \
        const int result = read(where, file);                                                                          \
        if (result == 0)                                                                                               \
            for (timespec * time : {&file->st_atim, &file->st_mtim, &file->st_ctim}) time->tv_sec += shift;            \
        return result;                                                                                                 \
    }
SHIFT_TIMES_OF(stat, const char*)
SHIFT_TIMES_OF(lstat, const char*)
SHIFT_TIMES_OF(fstat, int)
#undef SHIFT_TIMES_OF
extern "C" int fstat64(int file, struct stat64* about) noexcept
{
    return fstat(file, reinterpret_cast<struct stat*>(about));
}

extern "C" int utimensat(int folder, const char* path, const timespec times[2], int flags) noexcept
{
    static auto* const set = TheSystems("utimensat", &utimensat);
    if (!times) return set(folder, path, nullptr, flags);
    timespec real[2] = {times[0], times[1]};
    for (timespec& time : real)
        if (time.tv_nsec != UTIME_NOW && time.tv_nsec != UTIME_OMIT) time.tv_sec -= shift;
    return set(folder, path, real, flags);
}
