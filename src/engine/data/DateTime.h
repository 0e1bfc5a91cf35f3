// A moment, and its offset from UTC for showing it (0 unless set). Moments compare by time, whatever their offset.
// Exact to 100 ns, from the year 1 to 9999.
#pragma once

#include "engine/data/TimeSpan.h"

#include <functional>

class DateTime
{
public:
    /// Midnight at the start of the year 1: what stands for "no time known".
    constexpr DateTime() = default;
    /// Makes a moment from a date and a time; absent if they don't exist.
    static std::optional<DateTime> From(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    /// `ticks` are 100 ns long and count from the start of the year 1.
    static DateTime FromTicks(int64_t ticks);
    static DateTime FromUnixSeconds(double seconds);
    static DateTime FromUnixMilliseconds(int64_t milliseconds);

    static DateTime UtcNow();
    /// The current moment, shown with the offset of the device's time zone.
    static DateTime Now() { return UtcNow().ToLocal(); }
    /// Replaces the clock behind UtcNow, for tests and simulations that run faster than real time. An empty function
    /// restores the device's clock.
    static void SetClock(std::function<DateTime()> clock);

    DateTime ToUtc() const;
    DateTime ToLocal() const;
    /// The same moment, shown with an offset of `minutes` from UTC.
    DateTime WithOffset(int minutes) const;
    int OffsetMinutes() const { return m_offsetMinutes; }

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const; // 0 is Sunday
    int DayOfYear() const; // At rest: nothing calls this yet
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); } // At rest: nothing calls this yet
    TimeSpan TimeOfDay() const;
    /// Midnight at the start of the same day, with the same offset from UTC.
    DateTime Date() const;

    int64_t Ticks() const { return m_ticks; }
    /// Returns the date and time as they are shown, with the offset from UTC included, in units of 100 ns since the
    /// start of the year 1.
    int64_t ClockTicks() const;
    int64_t UnixSeconds() const; // seconds since the start of 1970, rounded down
    int64_t UnixMilliseconds() const;

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const;
    TimeSpan operator-(const DateTime& other) const { return TimeSpan::FromTicks(m_ticks - other.m_ticks); }
    std::strong_ordering operator<=>(const DateTime& other) const { return m_ticks <=> other.m_ticks; }
    bool operator==(const DateTime& other) const { return m_ticks == other.m_ticks; }

    /// Patterns as in "yyyy-MM-dd HH:mm:ss.fff zzz", "ddd, dd MMM yyyy" or "h:mm tt"; names are English. Literal
    /// letters stand in quotes or behind a backslash.
    std::string ToText(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;
    /// Reads a date. The text must fit the pattern exactly, the day of the week included. The result shows UTC.
    static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);
    /// Reads a date in any of the usual forms, with or without a time.
    static std::optional<DateTime> Parse(std::string_view text);

    void Describe(Fields& f);

private:
    int64_t m_ticks = 0;
    int m_offsetMinutes = 0;
};
