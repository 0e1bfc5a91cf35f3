// A length of time, exact to 100 ns.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class Fields;

class TimeSpan
{
public:
    static constexpr int64_t ticksPerSecond = 10'000'000;

    constexpr TimeSpan() = default;
    static constexpr TimeSpan FromTicks(int64_t ticks)
    {
        TimeSpan span;
        span.m_ticks = ticks;
        return span;
    }
    /// Makes a span of this many seconds. If it is too long, it becomes the longest possible one.
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMilliseconds(double milliseconds) { return FromSeconds(milliseconds / 1000.0); }
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60.0); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600.0); }
    // At rest: code that has a time in days
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400.0); }

    int64_t Ticks() const { return m_ticks; }
    /// The parts as a clock shows them: 90 minutes are 1 hour and 30 minutes.
    int Days() const { return static_cast<int>(m_ticks / ticksPerSecond / 86400); }
    int Hours() const { return static_cast<int>(m_ticks / ticksPerSecond / 3600 % 24); }
    int Minutes() const { return static_cast<int>(m_ticks / ticksPerSecond / 60 % 60); }
    int Seconds() const { return static_cast<int>(m_ticks / ticksPerSecond % 60); }
    int Milliseconds() const { return static_cast<int>(m_ticks / (ticksPerSecond / 1000) % 1000); }
    double TotalDays() const { return TotalSeconds() / 86400.0; }
    double TotalHours() const { return TotalSeconds() / 3600.0; } // At rest: code that needs a time in hours
    double TotalMinutes() const { return TotalSeconds() / 60.0; } // At rest: code that needs a time in minutes
    double TotalSeconds() const { return static_cast<double>(m_ticks) / ticksPerSecond; }
    double TotalMilliseconds() const { return static_cast<double>(m_ticks) / (ticksPerSecond / 1000); }

    TimeSpan operator+(TimeSpan other) const;
    TimeSpan operator-(TimeSpan other) const;
    TimeSpan operator-() const { return TimeSpan() - *this; }
    auto operator<=>(const TimeSpan&) const = default;

    /// Reads "hh:mm", "hh:mm:ss" or "d.hh:mm:ss.fffffff", or a number of whole days; a minus may stand before it.
    static std::optional<TimeSpan> Parse(std::string_view text);
    /// Returns "hh:mm:ss", with days and a fraction only where there are any.
    std::string ToText() const;

    void Describe(Fields& f);

private:
    int64_t m_ticks = 0;
};
