// Date-times to text and back, by patterns.
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"

#include <array>
#include <fmt/format.h>

namespace {

constexpr std::array<std::string_view, 12> monthNames = {"January",   "February", "March",    "April",
                                                         "May",       "June",     "July",     "August",
                                                         "September", "October",  "November", "December"};
constexpr std::array<std::string_view, 7> dayNames = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                      "Thursday", "Friday", "Saturday"};

/// One piece of a pattern: the same letter once or several times, or literal text.
struct Piece
{
    char letter = 0; // 0: literal text
    int count = 0;
    // Points into the pattern, which must outlive the piece.
    std::string_view literal;
};

/// Cuts the first piece off the pattern.
Piece NextPiece(std::string_view& pattern)
{
    // The pattern must not be empty; the callers loop only while some of it is left.
    char first = pattern[0];
    size_t size = 1;
    Piece piece;
    // A quote without a partner falls through to the last branch and stands for itself.
    if (size_t end = 0; (first == '\'' || first == '"') && (end = pattern.find(first, 1)) != std::string_view::npos) {
        piece.literal = pattern.substr(1, end - 1);
        size = end + 1;
    } else if (first == '\\' && pattern.size() > 1) {
        piece.literal = pattern.substr(1, 1);
        size = 2;
    } else if (std::string_view("yMdHhmsftzFK").find(first) != std::string_view::npos) {
        while (size < pattern.size() && pattern[size] == first) ++size;
        piece.letter = first;
        piece.count = static_cast<int>(size);
    } else {
        piece.literal = pattern.substr(0, 1);
    }
    pattern.remove_prefix(size);
    return piece;
}

/// Returns the whole pattern for which a single letter such as "u" stands; other patterns stay as they are.
std::string_view WholePattern(std::string_view pattern)
{
    if (pattern == "u") return "yyyy-MM-dd HH:mm:ss'Z'";
    if (pattern == "s") return "yyyy-MM-dd'T'HH:mm:ss";
    if (pattern == "o" || pattern == "O") return "yyyy-MM-dd'T'HH:mm:ss.fffffffK";
    if (pattern == "r" || pattern == "R") return "ddd, dd MMM yyyy HH:mm:ss 'GMT'";
    return pattern;
}

// Pads with zeros but never cuts: 5 with two digits gives "05", 2024 gives "2024".
std::string Digits(int number, int atLeast) { return fmt::format("{:0{}}", number, atLeast); }

std::string Fraction(const DateTime& time, const Piece& piece)
{
    auto ticks = static_cast<int>(time.TimeOfDay().Ticks() % TimeSpan::ticksPerSecond);
    // Padded first, because leading zeros count in a fraction, then cut without rounding: 0.05 s
    // is 500000 ticks, so "0500000", of which "ff" shows "05".
    std::string digits = Digits(ticks, 7).substr(0, static_cast<size_t>(std::min(piece.count, 7)));
    while (piece.letter == 'F' && digits.ends_with('0')) digits.pop_back();
    return digits;
}

std::string Offset(const DateTime& time, int count)
{
    int minutes = time.OffsetMinutes();
    // The sign is written separately, as -30 / 60 is 0 and would lose it. -90 minutes give
    // "-01:30" for "zzz".
    std::string text = (minutes < 0 ? "-" : "+") + Digits(std::abs(minutes) / 60, std::min(count, 2));
    return count < 3 ? text : text + ":" + Digits(std::abs(minutes) % 60, 2);
}

std::string Show(const DateTime& time, const Piece& piece)
{
    int count = piece.count;
    switch (piece.letter) {
    case 'y':
        // 2007 shows as "7" for "y", "07" for "yy" and "2007" for "yyyy".
        return count <= 2 ? Digits(time.Year() % 100, count) : Digits(time.Year(), count);
    case 'M': {
        std::string_view name = monthNames[static_cast<size_t>(time.Month() - 1)];
        // One or two letters show the number, three the first three letters of the name, more the
        // whole name.
        return count < 3 ? Digits(time.Month(), count) : std::string(count == 3 ? name.substr(0, 3) : name);
    }
    case 'd': {
        std::string_view name = dayNames[static_cast<size_t>(time.DayOfWeek())];
        return count < 3 ? Digits(time.Day(), count) : std::string(count == 3 ? name.substr(0, 3) : name);
    }
    case 'H':
        return Digits(time.Hour(), std::min(count, 2));
    case 'h':
        // Hour 0 becomes 12, 12 stays 12, and 13 becomes 1.
        return Digits((time.Hour() + 11) % 12 + 1, std::min(count, 2));
    case 'm':
        return Digits(time.Minute(), std::min(count, 2));
    case 's':
        return Digits(time.Second(), std::min(count, 2));
    case 'f':
    case 'F':
        return Fraction(time, piece);
    case 't':
        return std::string(time.Hour() < 12 ? "AM" : "PM").substr(0, static_cast<size_t>(std::min(count, 2)));
    case 'z':
        return Offset(time, count);
    case 'K':
        return time.OffsetMinutes() == 0 ? "Z" : Offset(time, 3);
    default:
        return std::string(piece.literal);
    }
}

/// Reads a text along a pattern, and collects the date's parts.
class DateTimeReader
{
public:
    explicit DateTimeReader(std::string_view text) : m_text(text) {}

    bool Read(const Piece& piece);
    std::optional<DateTime> Result() const;

private:
    bool ReadNumber(int& number, int fewest, int most);
    // A single letter takes one or two digits, a repeated one needs two: "M" reads "7" and "12",
    // "MM" refuses "7".
    bool ReadDigits(int& number, const Piece& piece) { return ReadNumber(number, piece.count == 1 ? 1 : 2, 2); }
    template <size_t N> bool ReadName(int& index, const std::array<std::string_view, N>& names, bool isShort);
    bool ReadFraction(const Piece& piece);
    bool ReadOffset(const Piece& piece);
    bool Skip(std::string_view literal);

    // The unread rest of the text: each successful step cuts off what it has read. The caller's
    // text must outlive the reader.
    std::string_view m_text;
    // These values stand for parts that the pattern leaves out: a time alone falls on the first
    // day of the year 1.
    int m_year = 1, m_month = 1, m_day = 1, m_hour = 0, m_minute = 0, m_second = 0;
    // Stays -1 if no day of the week was read; otherwise Result compares it with the date.
    int m_dayOfWeek = -1;
    int m_halfDay = -1; // 0: AM, 1: PM, -1: the text doesn't say
    int64_t m_fraction = 0;
    int m_offsetMinutes = 0;
};

bool DateTimeReader::ReadNumber(int& number, int fewest, int most)
{
    int digits = 0;
    number = 0;
    // Stopping at `most` digits lets numbers follow each other directly: "yyyyMMdd" splits
    // "20240229" into 2024, 02 and 29.
    for (; digits < most && !m_text.empty() && m_text[0] >= '0' && m_text[0] <= '9'; ++digits) {
        number = number * 10 + (m_text[0] - '0');
        m_text.remove_prefix(1);
    }
    return digits >= fewest;
}

template <size_t N>
bool DateTimeReader::ReadName(int& index, const std::array<std::string_view, N>& names, bool isShort)
{
    for (size_t i = 0; i < N; ++i) {
        // A short name takes just three letters: "MMM" leaves "uary" of "January", and the next
        // piece then fails.
        std::string_view name = isShort ? names[i].substr(0, 3) : names[i];
        if (!Text::EqualsIgnoringCase(m_text.substr(0, name.size()), name)) continue;
        m_text.remove_prefix(name.size());
        index = static_cast<int>(i);
        return true;
    }
    return false;
}

bool DateTimeReader::ReadFraction(const Piece& piece)
{
    size_t before = m_text.size();
    int number = 0;
    // "f" needs as many digits as it has letters, "F" accepts fewer, even none.
    if (!ReadNumber(number, piece.letter == 'f' ? piece.count : 0, std::min(piece.count, 7))) return false;
    m_fraction = number;
    // Scales to ticks: ".25" is read as 25 from two digits, and five more factors of 10 make
    // 2500000 ticks, a quarter of a second.
    for (size_t digits = before - m_text.size(); digits < 7; ++digits) m_fraction *= 10;
    return true;
}

bool DateTimeReader::ReadOffset(const Piece& piece)
{
    if (Skip("Z")) return true;
    // The sign must be noted before Skip removes it.
    int sign = m_text.starts_with('-') ? -1 : 1;
    // "K" accepts a missing offset, which then counts as UTC; "z" doesn't.
    if (!Skip("+") && !Skip("-")) return piece.letter == 'K';
    int hours = 0, minutes = 0;
    if (!ReadNumber(hours, 1, 2)) return false;
    if (piece.letter == 'K' || piece.count >= 3) {
        // The colon is optional: "+05:30" and "+0530" both give 330 minutes.
        Skip(":");
        if (!ReadNumber(minutes, 2, 2)) return false;
    }
    m_offsetMinutes = sign * (hours * 60 + minutes);
    return hours <= 14 && minutes < 60;
}

bool DateTimeReader::Skip(std::string_view literal)
{
    if (!m_text.starts_with(literal)) return false;
    m_text.remove_prefix(literal.size());
    return true;
}

bool DateTimeReader::Read(const Piece& piece)
{
    switch (piece.letter) {
    case 'y':
        if (piece.count > 2) return ReadNumber(m_year, 4, 4);
        if (!ReadNumber(m_year, piece.count, 2)) return false;
        // 49 becomes 2049, and 50 becomes 1950.
        m_year += m_year < 50 ? 2000 : 1900;
        return true;
    case 'M':
        if (piece.count < 3) return ReadDigits(m_month, piece);
        if (!ReadName(m_month, monthNames, piece.count == 3)) return false;
        // The names are counted from 0, the months from 1.
        ++m_month;
        return true;
    case 'd':
        return piece.count < 3 ? ReadDigits(m_day, piece) : ReadName(m_dayOfWeek, dayNames, piece.count == 3);
    case 'H':
    case 'h':
        // Both letters read the plain number; Result applies AM or PM, which may come later in the
        // text.
        return ReadDigits(m_hour, piece);
    case 'm':
        return ReadDigits(m_minute, piece);
    case 's':
        return ReadDigits(m_second, piece);
    case 'f':
    case 'F':
        return ReadFraction(piece);
    case 't':
        return ReadName(m_halfDay, std::array<std::string_view, 2>{"AM", "PM"}, false);
    case 'z':
    case 'K':
        return ReadOffset(piece);
    default:
        return Skip(piece.literal);
    }
}

std::optional<DateTime> DateTimeReader::Result() const
{
    // 12 AM becomes 0, 12 PM stays 12, and 3 PM becomes 15.
    int hour = m_halfDay < 0 ? m_hour : m_hour % 12 + 12 * m_halfDay;
    // Text left over after the last piece makes the date invalid, as does an hour like 13 with AM
    // or PM.
    if (!m_text.empty() || (m_halfDay >= 0 && m_hour > 12)) return std::nullopt;
    std::optional<DateTime> clock = DateTime::From(m_year, m_month, m_day, hour, m_minute, m_second);
    // The day of the week belongs to the date as written, so it is compared before the offset is
    // taken off.
    if (!clock || (m_dayOfWeek >= 0 && m_dayOfWeek != clock->DayOfWeek())) return std::nullopt;
    // 02:00 with "+05:30" becomes 20:30 UTC of the day before.
    return *clock + TimeSpan::FromTicks(m_fraction) - TimeSpan::FromMinutes(m_offsetMinutes);
}

}

std::string DateTime::ToText(std::string_view pattern) const
{
    std::string text;
    // NextPiece shortens the pattern by at least one character, which ends the loop.
    for (pattern = WholePattern(pattern); !pattern.empty();) text += Show(*this, NextPiece(pattern));
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern)
{
    DateTimeReader reader(text);
    for (pattern = WholePattern(pattern); !pattern.empty();)
        if (!reader.Read(NextPiece(pattern))) return std::nullopt;
    return reader.Result();
}

std::optional<DateTime> DateTime::Parse(std::string_view given)
{
    std::string text = Text::Trim(given);
    // The first pattern that fits wins, so "3/4/2024" is the 4th of March. "3/4/24" fails with
    // "yyyy", which needs four digits, and is read by "M/d/yy" later.
    for (std::string_view day : {"yyyy-M-d", "yyyy/M/d", "M/d/yyyy", "d MMM yyyy", "MMM d, yyyy", "ddd, d MMM yyyy",
                                 "M/d/yy", "MMMM d, yyyy", "dddd, MMMM d, yyyy"}) {
        for (std::string_view time : {"", " H:m:s", " H:m", " h:m:s tt", " h:m tt", "'T'H:m:s", "'T'H:m"}) {
            // GMT is quoted because its M would otherwise read a month.
            for (std::string_view rest : {"", ".FFFFFFF", "K", ".FFFFFFFK", " zzz", " 'GMT'", " 'UTC'"}) {
                // A fraction or zone needs a time before it. That leaves 9 * (1 + 6 * 7) = 387
                // patterns, all tried for a text that isn't a date.
                if (time.empty() && !rest.empty()) continue;
                // The formatted pattern lives until Parse returns, as the pieces that point into
                // it require.
                if (auto parsed = Parse(text, fmt::format("{}{}{}", day, time, rest))) return parsed;
            }
        }
    }
    return std::nullopt;
}
