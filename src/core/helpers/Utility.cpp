/*
 * Turns texts into values, and calculates with colours, vectors and coordinates. The parsers with
 * a default share one pattern: an optional result, replaced by the default if it is absent.
 * Numbers with decimals first pass through WithoutGroups, and enumerators fall back to the integer
 * parser. A few functions ask other modules for a translation, the bundle identifier or the log.
 */
#include "core/helpers/Utility.h"

#include "engine/base/EnumTable.h"
#include "engine/base/program/Log.h"
#include "engine/data/Texts.h"
#include "engine/scene/Routine.h"
#include "services/platform/DeviceInfoManager.h"

#include <algorithm>
#include <cmath>

int Utility::ParseStrToInt(std::string_view a_value, int a_default) { return Text::ToInt(a_value).value_or(a_default); }
int64_t Utility::ParseStrToInt64(std::string_view a_value, int64_t a_default)
{
    return Text::ToInt64(a_value).value_or(a_default);
}

static std::string WithoutGroups(std::string_view number)
{
    // Only the part before the point loses its commas: "1,500.5" becomes "1500" plus ".5". Without
    // a point, find returns npos and the whole text counts as that part.
    std::string_view whole = number.substr(0, number.find('.'));
    return Text::Replace(whole, ",", "") + std::string(number.substr(whole.size()));
}
float Utility::ParseStrToFloat(std::string_view a_value, float a_default)
{
    return Text::ToFloat(WithoutGroups(a_value)).value_or(a_default);
}
double Utility::ParseStrToDouble(std::string_view a_value, double a_default)
{
    return Text::ToDouble(WithoutGroups(a_value)).value_or(a_default);
}
bool Utility::ParseStrToBool(std::string_view a_value, bool a_default)
{
    return Text::ToBool(a_value).value_or(a_default);
}

int Utility::ParseEnumValue(const EnumTable& names, int a_default, std::string_view a_value, bool ignoreCase)
{
    // An exact name wins over one that differs in case, and a number comes last. The number isn't
    // compared with the known names, so the result may be a value that has none.
    std::string name = Text::Trim(a_value);
    if (std::optional<int> value = names.Value(name)) return *value;
    if (ignoreCase)
        for (const auto& [known, value] : names.All())
            if (Text::EqualsIgnoringCase(known, name)) return value;
    return ParseStrToInt(name, a_default);
}

std::optional<DateTime> Utility::ParseDateTime(std::string_view dateStr) { return DateTime::Parse(dateStr); }

static std::string Plain(std::string_view text) { return Text::ToLower(Text::Trim(text)); }
bool Utility::Equals(std::string_view s1, std::string_view s2) { return Plain(s1) == Plain(s2); }
bool Utility::Contains(std::string_view s1, std::string_view s2) { return Text::Contains(Plain(s1), Plain(s2)); }

bool Utility::IsInRange(int value, int min, int max) { return value >= min && (max == -1 || value <= max); }
bool Utility::isDigits(std::string_view text)
{
    return !text.empty() && text.find_first_not_of("0123456789") == std::string_view::npos;
}
bool Utility::isImageUploadedOnServer(std::string_view imageSource) { return Text::Contains(imageSource, "http"); }

std::string Utility::GetBundleIdentifier() { return DeviceInfoManager::GetBundleIdentifier(); }

std::string Utility::GetTimeString(int64_t Secs)
{
    constexpr int64_t hour = 3600, day = 24 * hour;
    // The largest unit that isn't 0 picks the text, and all four numbers are passed whichever it
    // is. 93784 seconds give 1, 2, 3 and 4 with the text for days; less than an hour uses the one
    // for minutes, even at 0 seconds.
    return Texts::Format(Secs >= day    ? "k_TIME_DAYS"
                         : Secs >= hour ? "k_TIME_HOURS"
                                        : "k_TIME_MINUTES",
                         Secs / day, Secs / hour % 24, Secs / 60 % 60, Secs % 60);
}

std::string Utility::GetMappedLanguageCode(std::string_view language)
{
    static constexpr std::pair<std::string_view, const char*> codes[] = {
        {"French", "fr"},  {"German", "de"}, {"Italian", "it"}, {"Russian", "ru"},
        {"Spanish", "es"}, {"Arabic", "ar"}, {"Korean", "ko"}};
    // Languages with variants are found by a part of their name, so "Chinese (Simplified)" gives
    // "zh-CN" and other Chinese "zh". Those in the table must match exactly.
    auto contains = [&](std::string_view what) { return Text::Contains(language, what); };
    if (contains("English")) return "en";
    for (const auto& [name, code] : codes)
        if (language == name) return code;
    if (contains("Chinese")) return contains("Simplified") ? "zh-CN" : "zh";
    if (contains("Portuguese")) return contains("Brazil") ? "pt-BR" : "pt";
    return contains("Japanese") ? "ja" : "en";
}

std::string Utility::GetLocalizedTextWithoutRTL(std::string_view key) { return Texts::GetPlain(key); }

void Utility::PrintStrStrDictionary(const std::map<std::string, std::string>& a_dict)
{
    for (const auto& [key, value] : a_dict) Log::Error(key + ": " + value);
}

Color Utility::ColorConvert(float r, float g, float b, float a) { return {r / 255.0f, g / 255.0f, b / 255.0f, a}; }
Color Utility::ColorMultiply(Color color, float mult)
{
    return {color.r * mult, color.g * mult, color.b * mult, color.a};
}

Color Utility::ColorHueShift(Color color, float hue)
{
    // The highest and lowest channel carry brightness and saturation, which are kept; the hue
    // replaces the colour's own. A hue of 0 puts the highest value in red, 1/3 in green. Greys
    // have equal channels and don't change.
    float value = std::max({color.r, color.g, color.b}), least = std::min({color.r, color.g, color.b});
    auto channel = [&](float offset) {
        // distance on the colour wheel from the hue at which this channel is least
        float distance = std::fmod(offset + hue * 6.0f, 6.0f);
        return value - (value - least) * std::clamp(std::min(distance, 4.0f - distance), 0.0f, 1.0f);
    };
    return {channel(5.0f), channel(3.0f), channel(1.0f), color.a};
}

static constexpr float smallestLength = 0.00001f;

Vec3 Utility::ProjectToPlane(Vec3 v, Vec3 n)
{
    float length = glm::length(n);
    // The normal may have any length. One close to zero becomes zero, which avoids the division
    // and returns `v` unchanged.
    n = length > smallestLength ? n / length : Vec3(0.0f);
    return v - n * glm::dot(v, n);
}

// Projects first, then stretches the result to the old length: (3, 4, 0) with the normal (0, 1, 0)
// becomes (3, 0, 0) and then (5, 0, 0).
Vec3 Utility::RotateToPlane(Vec3 v, Vec3 n)
{
    Vec3 direction = ProjectToPlane(v, n);
    if (glm::length(direction) < smallestLength) direction = {-n.x, n.y, -n.z};
    float length = glm::length(direction);
    return length > smallestLength ? direction / length * glm::length(v) : Vec3(0.0f);
}

double Utility::DistanceTo(double lat1, double lon1, double lat2, double lon2, char unit)
{
    constexpr double pi = static_cast<double>(Pi);
    auto phi1 = static_cast<float>(lat1 * pi / 180.0), phi2 = static_cast<float>(lat2 * pi / 180.0);
    auto apart = static_cast<float>((lon1 - lon2) * pi / 180.0);
    float cosine = std::sin(phi1) * std::sin(phi2) + std::cos(phi1) * std::cos(phi2) * std::cos(apart);
    double angle = std::acos(std::clamp(cosine, -1.0f, 1.0f)); // rounding may take the cosine beyond 1
    // Equal places give exactly 0, since a cosine rounded to just below 1 would yield a small
    // angle. One degree along the equator is 60 * 1.1515 = 69.09 miles, or about 111.19 with 'K'.
    double miles = lat1 == lat2 && lon1 == lon2 ? 0.0 : angle * 180.0 / pi * 60.0 * 1.1515;
    if (unit == 'N') return miles * 0.8684;
    return unit == 'K' ? miles * 1.609344 : miles;
}

Routine Utility::WaitForRealSeconds(float duration)
{
    if (duration > 0.0f) co_await RealSeconds(duration);
}
