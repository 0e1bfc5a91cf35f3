// The part of Util for packed texts, conversions, dates and the device.
#include "services/utilities/Util.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Compression.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/scene/Time.h"
#include "services/logging/Debug.h"
#include "services/platform/Device.h"
#include "services/utilities/Convert.h"

#include <cmath>
#include <ifaddrs.h>
#include <net/if.h>

std::optional<Util::Bytes> Util::CompressToBytes(std::string_view data)
{
    return data.empty() ? std::nullopt : std::optional(Compression::Deflate(data));
}

std::optional<std::string> Util::CompressToString(std::string_view data)
{
    return data.empty() ? std::nullopt : std::optional(Encoding::ToBase64(Compression::Deflate(data)));
}

std::optional<Util::Bytes> Util::DecompressBytes(std::string_view compressedBytes, size_t mostBytes)
{
    Result<Bytes> bytes = Compression::Inflate(compressedBytes, Compression::Wrapper::Zlib, mostBytes);
    if (bytes) return std::move(*bytes);
    Debug::LogException(bytes.Error());
    return std::nullopt;
}

std::optional<std::string> Util::DecompressToString(std::string_view compressedBase64String, size_t mostBytes)
{
    if (compressedBase64String.empty()) return std::nullopt;
    std::optional<Bytes> bytes = Encoding::FromBase64(compressedBase64String);
    if (bytes) return DecompressBytes(*bytes, mostBytes);
    Debug::LogException("the compressed text is no base64");
    return std::nullopt;
}

std::string Util::GenerateMD5FromString(std::string_view text)
{
    std::string ascii;
    for (char32_t c : Text::ToCharacters(text)) ascii += c < 128 ? static_cast<char>(c) : '?';
    return Encoding::ToHex(Digest::Md5(ascii));
}

std::optional<std::string> Util::GenerateMD5(const std::string& filePath)
{
    std::optional<Bytes> bytes = ReadAllBytes(filePath);
    if (!bytes) return std::nullopt;
    std::string digest = Encoding::ToHex(Digest::Md5(*bytes));
    Debug::Log("Generated MD5: " + digest);
    return digest;
}

/// Returns the converted value. If there is none, returns the default and logs the key.
template <class T> static T Converted(std::optional<T> value, std::string_view key, T defValue)
{
    if (!value) Debug::LogException("the value of " + std::string(key) + " has another type");
    return value.value_or(defValue);
}

Json Util::GetObjectFromJson(const Json& jsonData, std::string_view key, const Json& defValue)
{
    const Json* value = jsonData.Find(key);
    return value ? *value : defValue;
}

float Util::GetFloatFromJson(const Json& jsonData, std::string_view key, float defValue)
{
    const Json* value = jsonData.Find(key);
    return value ? static_cast<float>(Converted<double>(Convert::ToDouble(*value), key, defValue)) : defValue;
}

int Util::GetIntFromJson(const Json& jsonData, std::string_view key, int defValue)
{
    const Json* value = jsonData.Find(key);
    return value ? Converted(Convert::ToInt(*value), key, defValue) : defValue;
}

int64_t Util::GetLongFromJson(const Json& jsonData, std::string_view key, int64_t defValue)
{
    const Json* value = jsonData.Find(key);
    if (!value) return defValue;
    return Converted(value->IsInt() ? std::optional(value->Int64()) : std::nullopt, key, defValue);
}

std::string Util::GetStringFromJson(const Json& jsonData, std::string_view key, std::string_view defValue)
{
    std::string text = Convert::ToText(jsonData[key]);
    return text.empty() ? std::string(defValue) : text;
}

bool Util::GetBoolFromJson(const Json& jsonData, std::string_view key, bool defValue)
{
    const Json& value = jsonData[key];
    return value.IsNull() ? defValue : Converted(Convert::ToBool(value), key, defValue);
}

std::optional<std::string> Util::GetValueFromDictonary(const Json& dict, std::string_view key)
{
    return dict.Has(key) ? std::optional(Convert::ToText(dict[key])) : std::nullopt;
}

int Util::ConvertStringToInt(std::string_view value, int defaultValue)
{
    std::optional<int> number = Text::ToInt(value);
    if (!number && !value.empty()) Debug::LogFormat("QV_Util.ConvertStringToInt->>Exception: no integer: {0}", value);
    return number.value_or(defaultValue);
}

int64_t Util::ConvertStringToLong(std::string_view value, int64_t defaultValue)
{
    std::optional<int64_t> number = Text::ToInt64(value);
    if (!number && !value.empty()) Debug::LogFormat("no integer: {0}", value);
    return number.value_or(defaultValue);
}

double Util::ConvertStringToDouble(std::string_view value, double defaultValue)
{
    return Text::ToDouble(Text::Replace(value, ",", "")).value_or(defaultValue);
}

static const DateTime epoch = DateTime::FromUnixSeconds(0);

int64_t Util::GetMilliSeconds(const DateTime& dateTime)
{
    return (dateTime.ClockTicks() - epoch.Ticks()) / (TimeSpan::ticksPerSecond / 1000);
}

bool Util::HasPassed(int64_t milliseconds, int64_t sinceMilliseconds)
{
    int64_t now = GetMilliSeconds(DateTime::UtcNow()); // the current time in UTC, since local time jumps twice a year
    return sinceMilliseconds > now || sinceMilliseconds <= now - milliseconds;
}

DateTime Util::GetDateFromMillis(double milliseconds)
{
    return epoch + TimeSpan::FromMilliseconds(std::round(milliseconds));
}
DateTime Util::GetDateFromMillis(std::string_view milliseconds)
{
    return GetDateFromMillis(ConvertStringToDouble(milliseconds, 0.0));
}

int64_t Util::GetMillisFromServerTime(std::string_view time)
{
    std::optional<DateTime> parsed = DateTime::Parse(time, "ddd, dd MMM yyyy HH':'mm':'ss 'GMT'");
    return parsed ? GetMilliSeconds(*parsed) : 0;
}

std::string Util::GetTimestamp() { return DateTime::Now().ToText("yyyyMMddHHmmssffff"); }
std::string Util::GetTimeStampWithDate() { return DateTime::Now().ToText("d_H_m_s"); }

namespace {

/// A measurement of time: when StartProcessWatchTimer was called, and when the measurement was stopped.
struct Stopwatch
{
    std::optional<double> start, end;
};
Stopwatch stopwatch;

}

void Util::StartProcessWatchTimer() { stopwatch = {Time::RealSinceStart(), {}}; }

void Util::StopProcessWatchTimer(std::string_view logMsg)
{
    if (!stopwatch.start) return;
    if (!stopwatch.end) stopwatch.end = Time::RealSinceStart();
    auto elapsed = static_cast<int64_t>((*stopwatch.end - *stopwatch.start) * 1000.0);
    Debug::LogFormat("{0}, TimeTake (Milis): {1}", logMsg, elapsed);
}

bool Util::IsNetworkAvailable()
{
    ifaddrs* addresses = nullptr;
    if (getifaddrs(&addresses) != 0) return false;
    bool isReachable = false;
    for (const ifaddrs* address = addresses; address; address = address->ifa_next) {
        bool isUp = (address->ifa_flags & (IFF_UP | IFF_RUNNING | IFF_LOOPBACK)) == (IFF_UP | IFF_RUNNING);
        bool isInternet =
            address->ifa_addr && (address->ifa_addr->sa_family == AF_INET || address->ifa_addr->sa_family == AF_INET6);
        isReachable |= isUp && isInternet;
    }
    freeifaddrs(addresses);
    return isReachable;
}

const std::string& Util::GetEngineDeviceID() { return Device::UniqueId(); }
