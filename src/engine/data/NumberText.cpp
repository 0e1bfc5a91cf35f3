#include "engine/data/NumberText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <fmt/format.h>
#include <iterator>
#include <optional>
#include <utility>

namespace {

/// A decimal number: 0.d1d2d3... times ten to the power of `point`. Rounding and grouping happen on these digits.
struct Decimal
{
    bool isNegative = false;
    std::string digits; // the number's digits, without zeros at the beginning and at the end
    int point = 0;      // digits before the decimal point

    void DropZeros()
    {
        size_t leading = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, leading);
        point -= static_cast<int>(leading);
        while (digits.ends_with('0')) digits.pop_back();
        if (digits.empty()) point = 0;
    }

    /// Rounds halves away from zero, as people expect.
    void RoundTo(int decimals)
    {
        int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        bool goesUp = kept >= 0 && digits[static_cast<size_t>(kept)] >= '5';
        digits.resize(static_cast<size_t>(std::max(kept, 0)));
        if (goesUp) {
            digits.insert(digits.begin(), '0');
            ++point;
            size_t last = digits.size() - 1;
            while (digits[last] == '9') digits[last--] = '0';
            ++digits[last];
        }
        DropZeros();
        if (digits.empty()) isNegative = false;
    }

    std::string Whole(int atLeast) const
    {
        std::string whole =
            digits.substr(0, static_cast<size_t>(std::clamp(point, 0, static_cast<int>(digits.size()))));
        if (point > static_cast<int>(whole.size())) whole.append(static_cast<size_t>(point) - whole.size(), '0');
        if (int missing = atLeast - static_cast<int>(whole.size()); missing > 0)
            whole.insert(0, static_cast<size_t>(missing), '0');
        return whole;
    }

    std::string Fraction(int atLeast) const
    {
        std::string fraction(static_cast<size_t>(std::max(-point, 0)), '0');
        if (digits.empty()) fraction.clear();
        if (static_cast<int>(digits.size()) > point) fraction += digits.substr(static_cast<size_t>(std::max(point, 0)));
        if (static_cast<int>(fraction.size()) < atLeast) fraction.resize(static_cast<size_t>(atLeast), '0');
        return fraction;
    }
};

Decimal FromDigits(bool isNegative, std::string digits)
{
    Decimal decimal{isNegative, std::move(digits), 0};
    decimal.point = static_cast<int>(decimal.digits.size());
    decimal.DropZeros();
    return decimal;
}

/// Reads a number in the form "d.ddde+xx".
Decimal FromScientific(std::string text)
{
    Decimal decimal;
    decimal.isNegative = text.starts_with('-');
    if (decimal.isNegative) text.erase(0, 1);
    size_t exponent = text.find('e');
    decimal.point = std::atoi(text.c_str() + exponent + 1) + 1;
    decimal.digits = text.substr(0, exponent);
    std::erase(decimal.digits, '.');
    decimal.DropZeros();
    if (decimal.digits.empty()) decimal.isNegative = false;
    return decimal;
}

std::string Joined(std::string whole, const std::string& fraction, bool hasGroups, const NumberStyle& style)
{
    for (int place = static_cast<int>(whole.size()) - 3; hasGroups && place > 0; place -= 3)
        whole.insert(static_cast<size_t>(place), style.group);
    return fraction.empty() ? whole : whole + style.point + fraction;
}

std::string Fixed(Decimal number, int decimals, bool hasGroups, const NumberStyle& style)
{
    number.RoundTo(decimals);
    const std::string fraction = decimals > 0 ? number.Fraction(decimals) : "";
    return (number.isNegative ? "-" : "") + Joined(number.Whole(1), fraction, hasGroups, style);
}

std::string General(const Decimal& number, const NumberStyle& style)
{
    return (number.isNegative ? "-" : "") + Joined(number.Whole(1), number.Fraction(0), false, style);
}

/// A number format such as "#,##0.0#%", called a picture: which digits are required, which are optional, and the text
/// around them.
class Picture
{
public:
    explicit Picture(std::string_view section) { Read(section); }
    std::string Draw(Decimal number, const NumberStyle& style) const;

private:
    void Read(std::string_view section);
    void AddPlace(bool isRequired);

    std::string m_before, m_after;
    int m_wholeRequired = 0;
    int m_fractionRequired = 0, m_fractionAllowed = 0;
    // digits by which the number is shifted: a percent sign multiplies it by 100, a comma before the point divides it
    // by 1000
    int m_shift = 0;
    bool m_hasPoint = false, m_hasPlaces = false, m_hasGroups = false;
};

void Picture::AddPlace(bool isRequired)
{
    m_hasPlaces = true;
    if (m_hasPoint) {
        ++m_fractionAllowed;
        if (isRequired) m_fractionRequired = m_fractionAllowed;
    } else if (isRequired || m_wholeRequired > 0) {
        ++m_wholeRequired;
    }
}

void Picture::Read(std::string_view section)
{
    int pendingCommas = 0;
    for (size_t i = 0; i < section.size(); ++i) {
        char c = section[i];
        std::string& literal = m_hasPlaces ? m_after : m_before;
        if (c == '0' || c == '#') {
            m_hasGroups |= pendingCommas > 0;
            pendingCommas = 0;
            AddPlace(c == '0');
        } else if (c == ',') {
            if (m_hasPlaces && !m_hasPoint) ++pendingCommas;
        } else if (c == '.') {
            if (!m_hasPoint) m_shift -= 3 * std::exchange(pendingCommas, 0);
            m_hasPoint = true;
        } else if (size_t end = 0;
                   (c == '\'' || c == '"') && (end = section.find(c, i + 1)) != std::string_view::npos) {
            literal += section.substr(i + 1, end - i - 1);
            i = end;
        } else if (c == '\\' && i + 1 < section.size()) {
            literal += section[++i];
        } else {
            if (c == '%') m_shift += 2;
            literal += c;
        }
    }
    m_shift -= 3 * pendingCommas;
}

std::string Picture::Draw(Decimal number, const NumberStyle& style) const
{
    if (!m_hasPlaces) return m_before;
    if (!number.digits.empty()) number.point += m_shift;
    number.RoundTo(m_fractionAllowed);
    return (number.isNegative ? "-" : "") + m_before +
           Joined(number.Whole(m_wholeRequired), number.Fraction(m_fractionRequired), m_hasGroups, style) + m_after;
}

/// Shows the number by up to three formats, which are separated by semicolons: for positive numbers, negative ones and
/// zero.
std::string Drawn(Decimal number, std::string_view format, const NumberStyle& style)
{
    size_t first = format.find(';');
    if (first == std::string_view::npos) return Picture(format).Draw(number, style);
    size_t second = format.find(';', first + 1);
    if (number.digits.empty() && second != std::string_view::npos)
        return Picture(format.substr(second + 1)).Draw(number, style);
    if (!number.isNegative) return Picture(format.substr(0, first)).Draw(number, style);
    number.isNegative = false;
    return Picture(format.substr(first + 1, second - first - 1)).Draw(number, style);
}

/// The number behind the letter of a format such as "F2"; `usual` if the format is only a letter; absent for formats
/// without such a letter, such as "0.0#".
std::optional<int> Precision(std::string_view format, int usual)
{
    if (format.size() == 1) return usual;
    if (format.size() > 3) return std::nullopt;
    int precision = 0;
    for (char c : format.substr(1)) {
        if (c < '0' || c > '9') return std::nullopt;
        precision = precision * 10 + (c - '0');
    }
    return precision;
}

std::string Percent(Decimal number, int decimals, const NumberStyle& style)
{
    if (!number.digits.empty()) number.point += 2;
    return Fixed(std::move(number), decimals, true, style) + " %";
}

std::string ShowDecimal(const Decimal& number, std::string_view format, const NumberStyle& style)
{
    char letter = format.empty() ? 'G' : format[0];
    if (std::optional<int> precision = Precision(format.empty() ? "G" : format, 2)) {
        switch (letter) {
        case 'F':
        case 'f':
            return Fixed(number, *precision, false, style);
        case 'N':
        case 'n':
            return Fixed(number, *precision, true, style);
        case 'P':
        case 'p':
            return Percent(number, *precision, style);
        case 'G':
        case 'g':
        case 'R':
        case 'r':
            return General(number, style);
        default:
            break;
        }
    }
    return Drawn(number, format, style);
}

/// Shows an integer. Besides the formats of all numbers, integers have "D4" (at least four digits) and "X8"
/// (hexadecimal). `size` is the number without its sign, `bits` the number as it is stored.
std::string ShowInteger(bool isNegative, uint64_t size, uint64_t bits, std::string_view format,
                        const NumberStyle& style)
{
    char letter = format.empty() ? 'G' : format[0];
    if (std::optional<int> precision = Precision(format.empty() ? "G" : format, 1)) {
        if (letter == 'D' || letter == 'd') return fmt::format("{}{:0{}}", isNegative ? "-" : "", size, *precision);
        if (letter == 'X') return fmt::format("{:0{}X}", bits, *precision);
        if (letter == 'x') return fmt::format("{:0{}x}", bits, *precision);
    }
    return ShowDecimal(FromDigits(isNegative, std::to_string(size)), format, style);
}

template <class T> std::string ShowReal(T value, int keptDigits, std::string_view format, const NumberStyle& style)
{
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    // The last digits of a calculated value are rounding noise and are dropped. A value with more than `keptDigits`
    // digits before the point keeps all its digits.
    bool isExact = std::abs(value) >= std::pow(T(10), keptDigits) || format == "R" || format == "r";
    char text[64];
    constexpr auto scientific = std::chars_format::scientific;
    auto end = isExact ? std::to_chars(text, std::end(text), value, scientific)
                       : std::to_chars(text, std::end(text), value, scientific, keptDigits - 1);
    return ShowDecimal(FromScientific({text, end.ptr}), format, style);
}

}

const NumberStyle& NumberStyle::Invariant()
{
    static const NumberStyle invariant;
    return invariant;
}

std::string NumberText::Show(int64_t value, std::string_view format, const NumberStyle& style)
{
    uint64_t bits = static_cast<uint64_t>(value);
    // A small negative number has eight hexadecimal digits, not sixteen.
    uint64_t shown = value < 0 && value >= INT32_MIN ? bits & 0xFFFFFFFF : bits;
    return ShowInteger(value < 0, value < 0 ? -bits : bits, shown, format, style);
}

std::string NumberText::Show(uint64_t value, std::string_view format, const NumberStyle& style)
{
    return ShowInteger(false, value, value, format, style);
}
std::string NumberText::Show(float value, std::string_view format, const NumberStyle& style)
{
    return ShowReal(value, 7, format, style);
}
std::string NumberText::Show(double value, std::string_view format, const NumberStyle& style)
{
    return ShowReal(value, 15, format, style);
}
