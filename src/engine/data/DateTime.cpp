/*
 * Counts a moment in UTC ticks and adds the offset only in ClockTicks, from which the calendar
 * parts and the time of day are computed. Conversions and arithmetic end in FromTicks, which
 * clamps to the supported years. The clock behind UtcNow is shared by all threads and guarded by a
 * lock.
 */
#include "engine/data/DateTime.h"

#include "engine/base/Fields.h"

#include <algorithm>
#include <ctime>
#include <date/date.h>
#include <mutex>

namespace {

using Days = date::days;

constexpr int64_t ticksPerMinute = TimeSpan::ticksPerSecond * 60;
constexpr int64_t ticksPerDay = ticksPerMinute * 60 * 24;
constexpr date::sys_days firstDay = date::sys_days(date::year(1) / 1 / 1);
// The year 1 lies 719162 days before 1970, so firstDay's count is negative and the minus makes
// this positive.
constexpr int64_t unixEpoch = -firstDay.time_since_epoch().count() * ticksPerDay;
constexpr int64_t endOfTime =
    (date::sys_days(date::year(9999) / 12 / 31) - firstDay + Days(1)).count() * ticksPerDay - 1;

date::sys_days DayOf(int64_t clockTicks) { return firstDay + Days(clockTicks / ticksPerDay); }
date::year_month_day CalendarOf(int64_t clockTicks) { return DayOf(clockTicks); }

struct Clock
{
    std::mutex lock;
    std::function<DateTime()> now;
};
Clock& GetClock()
{
    // Never deleted, so that destructors of static objects can still ask for the time.
    static Clock* clock = new Clock;
    return *clock;
}

}

std::optional<DateTime> DateTime::From(int year, int month, int day, int hour, int minute, int second)
{
    // Negative values must not reach the casts to unsigned below.
    if (month < 1 || day < 1) return std::nullopt;
    auto calendar =
        date::year(year) / date::month(static_cast<unsigned>(month)) / date::day(static_cast<unsigned>(day));
    bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    if (!calendar.ok() || year < 1 || year > 9999 || !isTime) return std::nullopt;
    int64_t seconds = (hour * 60 + minute) * 60 + second;
    return FromTicks((date::sys_days(calendar) - firstDay).count() * ticksPerDay + seconds * TimeSpan::ticksPerSecond);
}

DateTime DateTime::FromTicks(int64_t ticks)
{
    DateTime made;
    made.m_ticks = std::clamp<int64_t>(ticks, 0, endOfTime);
    return made;
}

DateTime DateTime::FromUnixSeconds(double seconds) { return FromTicks(unixEpoch) + TimeSpan::FromSeconds(seconds); }

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds)
{
    constexpr int64_t ticksEach = TimeSpan::ticksPerSecond / 1000;
    // Clamped before the multiplication, which could overflow otherwise.
    return FromTicks(std::clamp(milliseconds, -unixEpoch / ticksEach, endOfTime / ticksEach) * ticksEach + unixEpoch);
}

DateTime DateTime::UtcNow()
{
    // The function is copied and called outside the lock, so it may itself call SetClock, and a
    // slow one doesn't block other threads.
    std::function<DateTime()> now;
    {
        std::lock_guard guard(GetClock().lock);
        now = GetClock().now;
    }
    if (now) return now();
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::ticksPerSecond>>;
    auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return FromTicks(unixEpoch + std::chrono::duration_cast<Ticks>(sinceEpoch).count());
}

void DateTime::SetClock(std::function<DateTime()> clock)
{
    std::lock_guard guard(GetClock().lock);
    GetClock().now = std::move(clock);
}

DateTime DateTime::ToUtc() const { return WithOffset(0); }

DateTime DateTime::ToLocal() const
{
    std::time_t seconds = UnixSeconds();
    std::tm local{};
    // This is the offset in force at that moment, daylight saving included, not today's.
    return localtime_r(&seconds, &local) ? WithOffset(static_cast<int>(local.tm_gmtoff / 60)) : ToUtc();
}

DateTime DateTime::WithOffset(int minutes) const
{
    DateTime shown = *this;
    shown.m_offsetMinutes = minutes;
    return shown;
}

int64_t DateTime::ClockTicks() const
{
    // Near the ends of the range, the offset could lead outside: tick 0 with -60 minutes stays 0.
    return std::clamp<int64_t>(m_ticks + m_offsetMinutes * ticksPerMinute, 0, endOfTime);
}

int DateTime::Year() const { return static_cast<int>(CalendarOf(ClockTicks()).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(ClockTicks()).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(ClockTicks()).day())); }
int DateTime::DayOfWeek() const { return static_cast<int>(date::weekday(DayOf(ClockTicks())).c_encoding()); }

int DateTime::DayOfYear() const
{
    date::sys_days day = DayOf(ClockTicks());
    return static_cast<int>((day - date::sys_days(date::year_month_day(day).year() / 1 / 1)).count()) + 1;
}

TimeSpan DateTime::TimeOfDay() const { return TimeSpan::FromTicks(ClockTicks() % ticksPerDay); }
// 00:30 UTC with an offset of 120 minutes shows 02:30, so the result is 22:00 UTC of the day
// before, shown as 00:00.
DateTime DateTime::Date() const { return *this - TimeOfDay(); }

int64_t DateTime::UnixSeconds() const
{
    // Each part is divided by itself to round down before 1970 too: half a second earlier gives
    // -1, while dividing the difference would give 0.
    return m_ticks / TimeSpan::ticksPerSecond - unixEpoch / TimeSpan::ticksPerSecond;
}

int64_t DateTime::UnixMilliseconds() const
{
    constexpr int64_t ticksEach = TimeSpan::ticksPerSecond / 1000;
    return m_ticks / ticksEach - unixEpoch / ticksEach;
}

DateTime DateTime::operator+(TimeSpan span) const
{
    // FromTicks makes a moment with offset 0, so the offset is put back.
    return FromTicks((TimeSpan::FromTicks(m_ticks) + span).Ticks()).WithOffset(m_offsetMinutes);
}
DateTime DateTime::operator-(TimeSpan span) const { return *this + -span; }

void DateTime::Describe(Fields& f)
{
    f("ticks", m_ticks);
    f("offsetMinutes", m_offsetMinutes);
}
