/*
 * Converts spans of time from seconds and text and back, and adds and subtracts them. Everything
 * is counted in whole ticks; results that don't fit are capped at the longest span instead of
 * wrapping around. Parse takes its text apart from the front with TakeNumber and Take, which
 * remove what they have read.
 */
#include "engine/data/TimeSpan.h"

#include "engine/base/Fields.h"

#include <cmath>
#include <fmt/format.h>
#include <limits>

// About 29,000 years. The lower cap is its negative, not the smallest int64_t, so that a capped
// span can be negated.
constexpr int64_t longest = std::numeric_limits<int64_t>::max();

TimeSpan TimeSpan::FromSeconds(double seconds)
{
    double ticks = std::round(seconds * ticksPerSecond);
    // Must come before the cast, which is undefined for NaN. Infinity is capped on the next line.
    if (std::isnan(ticks)) return {};
    if (std::abs(ticks) >= static_cast<double>(longest)) return FromTicks(ticks > 0 ? longest : -longest);
    return FromTicks(static_cast<int64_t>(ticks));
}

TimeSpan TimeSpan::operator+(TimeSpan other) const
{
    int64_t sum = 0;
    if (!__builtin_add_overflow(m_ticks, other.m_ticks, &sum)) return FromTicks(sum);
    // A sum overflows only if both signs are equal, so this span's sign tells the direction.
    return FromTicks(m_ticks > 0 ? longest : -longest);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const
{
    // The smallest int64_t has no positive counterpart; `longest` is one tick short of it.
    return *this + FromTicks(other.m_ticks == std::numeric_limits<int64_t>::min() ? longest : -other.m_ticks);
}

// Absent if there is no digit or the number exceeds `highest`; the text then stays as it was.
// Checking after each digit keeps `number` from overflowing, as long as ten times `highest` plus 9
// fits an int.
static std::optional<int> TakeNumber(std::string_view& text, int highest, size_t* digitCount = nullptr)
{
    int number = 0;
    size_t digits = 0;
    while (digits < text.size() && text[digits] >= '0' && text[digits] <= '9') {
        number = number * 10 + (text[digits++] - '0');
        if (number > highest) return std::nullopt;
    }
    if (digits == 0) return std::nullopt;
    text.remove_prefix(digits);
    if (digitCount) *digitCount = digits;
    return number;
}

static bool Take(std::string_view& text, char expected)
{
    if (!text.starts_with(expected)) return false;
    text.remove_prefix(1);
    return true;
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text)
{
    // Keeps the sums at the end within int64_t: so many days are 8.64e18 ticks, and about 9.22e18
    // fit.
    constexpr int mostDays = 10'000'000;
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    bool isNegative = Take(text, '-');

    std::optional<int> hours = TakeNumber(text, mostDays), days = 0, minutes = 0, seconds = 0, fraction = 0;
    if (!hours) return std::nullopt;
    // The first number counts as hours until the text shows otherwise: "5" is 5 days, and
    // "1.02:30" is 1 day, 2 hours and 30 minutes.
    if (text.empty()) std::swap(days, hours);
    if (Take(text, '.')) {
        days = hours;
        hours = TakeNumber(text, 23);
        if (!text.starts_with(':')) return std::nullopt;
    }
    if (Take(text, ':')) minutes = TakeNumber(text, 59);
    if (Take(text, ':')) seconds = TakeNumber(text, 59);
    if (size_t digits = 0; Take(text, '.')) {
        fraction = TakeNumber(text, ticksPerSecond - 1, &digits);
        // Fills up to seven digits: ".25" gives 25, then 2,500,000 ticks, a quarter of a second.
        for (; fraction && digits < 7; ++digits) *fraction *= 10;
        if (digits > 7) return std::nullopt;
    }
    if (!text.empty() || !days || !hours || *hours > 23 || !minutes || !seconds || !fraction) return std::nullopt;
    int64_t total = ((*days * int64_t{24} + *hours) * 60 + *minutes) * 60 + *seconds;
    int64_t ticks = total * ticksPerSecond + *fraction;
    return FromTicks(isNegative ? -ticks : ticks);
}

std::string TimeSpan::ToText() const
{
    // Negated as unsigned, because the smallest int64_t can't be negated as signed.
    uint64_t ticks = m_ticks < 0 ? -static_cast<uint64_t>(m_ticks) : static_cast<uint64_t>(m_ticks);
    uint64_t seconds = ticks / ticksPerSecond, days = seconds / 86400, fraction = ticks % ticksPerSecond;
    std::string text = m_ticks < 0 ? "-" : "";
    if (days > 0) text += std::to_string(days) + ".";
    text += fmt::format("{:02}:{:02}:{:02}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    if (fraction > 0) text += fmt::format(".{:07}", fraction);
    return text;
}

void TimeSpan::Describe(Fields& f) { f("ticks", m_ticks); }
