/*
 * Converts texts to values and back. The simple readers call Utility's parsers with a fixed
 * default. Colours are brought into plain hexadecimal digits before Color::Parse reads them, while
 * times and dates go through TimeSpan and DateTime.
 */
#include "core/helpers/stringExtension.h"

#include "core/helpers/Utility.h"

#include <algorithm>
#include <cmath>
#include <limits>

std::vector<std::string> stringExtension::GetComponents(std::string_view source, char splitBy)
{
    if (source.empty()) return {};
    return Text::Split(source, {&splitBy, 1});
}

bool stringExtension::ToBool(std::string_view source) { return Utility::ParseStrToBool(source, false); }
int stringExtension::ToInt(std::string_view source) { return Utility::ParseStrToInt(source, 0); }
int64_t stringExtension::ToInt64(std::string_view source) { return Utility::ParseStrToInt64(source, 0); }
float stringExtension::ToFloat(std::string_view source) { return Utility::ParseStrToFloat(source, 0.0f); }

static std::string HexOfName(const std::string& name)
{
    static constexpr std::pair<std::string_view, const char*> names[] = {
        {"black", "000000"}, {"white", "FFFFFF"},   {"grey", "808080"},   {"gray", "808080"},
        {"red", "FF0000"},   {"green", "008000"},   {"blue", "0000FF"},   {"yellow", "FFFF00"},
        {"cyan", "00FFFF"},  {"magenta", "FF00FF"}, {"orange", "FFA500"}, {"purple", "800080"}};
    for (const auto& [known, hex] : names)
        if (Text::EqualsIgnoringCase(known, name)) return hex;
    // A text that is no known name is returned as it is, so ToColor can go on to read it as
    // digits.
    return name;
}

Color stringExtension::ToColor(std::string_view source)
{
    std::string hex = HexOfName(Text::Trim(source));
    if (hex.starts_with('#')) hex.erase(0, 1);
    // The loop steps over each pair it has made: "FC0" becomes "FFC0", "FFCC0" and "FFCC00". With
    // four digits, the last pair is the alpha.
    if (hex.size() == 3 || hex.size() == 4)
        // the short form has three digits, each of which stands for two equal ones
        for (size_t i = 0; i < hex.size(); i += 2) hex.insert(i, 1, hex[i]);
    return Color::Parse(hex).value_or(Color{0.0f, 0.0f, 0.0f, 0.0f});
}

std::string stringExtension::ToHex(Color color)
{
    std::string hex = color.ToHex();
    // Adds an opaque alpha if the engine's form has only six digits, so that the result has eight.
    return "#" + hex + (hex.size() == 6 ? "FF" : "");
}

Vec3 stringExtension::ToVector(std::string_view source)
{
    Vec3 vector(0.0f);
    std::vector<std::string> parts = Text::Split(source, " ");
    for (size_t i = 0; i < parts.size() && i < 3; ++i) vector[static_cast<int>(i)] = ToFloat(parts[i]);
    return vector;
}

std::string stringExtension::GetString(Vec3 v) { return Text::Format("{0} {1} {2}", v.x, v.y, v.z); }

std::string stringExtension::ToTime(double secs)
{
    return ToTime(secs, [](TimeSpan span) {
        // Days are put in front only from one day on: 93784 seconds give "01:02:03:04".
        std::string days = span.Days() >= 1 ? Text::Format("{0:D2}:", span.Days()) : "";
        return days + Text::Format("{0:D2}:{1:D2}:{2:D2}", span.Hours(), span.Minutes(), span.Seconds());
    });
}
std::string stringExtension::ToTime(double secs, const std::function<std::string(TimeSpan)>& callback)
{
    // 59.99999 seconds are shown as a minute
    return callback(TimeSpan::FromSeconds(std::round(secs * 1000.0) / 1000.0));
}

/// Whether the text contains a time zone after the hour: "...Z", "... GMT", "... UTC" or "...+01:00".
static bool HasTimeZone(std::string_view time)
{
    // The search starts at the first colon, since hyphens within the date would otherwise count as
    // the minus sign of a zone. A date without a time has no colon and counts as local.
    size_t hourEnd = time.find(':');
    return hourEnd != std::string_view::npos && time.find_first_of("ZGU+-", hourEnd) != std::string_view::npos;
}

int stringExtension::SecondsPased(std::string_view time)
{
    std::optional<DateTime> then = DateTime::Parse(time);
    if (!then) return 0;
    DateTime now = DateTime::Now();
    // Both sides must be on the same clock: a text with a zone is compared with Ticks, a local one
    // with ClockTicks. A date in the future gives a negative number.
    int64_t seconds = ((HasTimeZone(time) ? now.Ticks() : now.ClockTicks()) - then->Ticks()) / TimeSpan::ticksPerSecond;
    using Limits = std::numeric_limits<int>;
    // Clamps before narrowing, since an int of 32 bits holds only about 68 years of seconds.
    return static_cast<int>(std::clamp<int64_t>(seconds, Limits::min(), Limits::max()));
}
