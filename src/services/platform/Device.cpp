#include "services/platform/Device.h"

#include "engine/Engine.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "services/platform/RuntimePlatform.h"

#include <filesystem>
#include <fstream>
#include <sys/utsname.h>

std::string Device::NewId()
{
    std::string bytes = Random::Secret(16);
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40); // these bits mark the id as a random one
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
    return Encoding::ToHex(bytes);
}

static std::optional<std::string> ReadId(const std::string& path)
{
    return KeptFiles::Read(path, [](const std::string& text) -> Result<std::string> {
        if (text.size() != 32 || !Encoding::FromHex(text)) return Failure{"no id of a device"};
        return text;
    });
}

static void WriteId(const std::string& path, const std::string& id)
{
    KeptFiles::Write(path, id);
    KeptFiles::Finish();     // waits until the id is on the disk, since the player logs in with it
    std::error_code ignored; // this error is ignored, since some file systems have no owners
    for (const std::string& each : {path, path + ".previous"})
        std::filesystem::permissions(each, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write,
                                     ignored);
}

static constexpr const char *idFile = "device-id", *secretFile = "device-secret";

static std::string ReadOrMakeId(const char* file)
{
    std::string path = Storage::PathOf(file);
    if (std::optional<std::string> known = ReadId(path)) return *known;
    std::string made = Device::NewId();
    WriteId(path, made);
    return made;
}

/// The device's ids. All are read together when the game starts, so that a failure is known long before a login.
struct Ids
{
    std::string id = ReadOrMakeId(idFile), secret = ReadOrMakeId(secretFile);
    std::string oldestKey = ReadId(Storage::PathOf("device-key")).value_or("");
};

/// Called when the game ends. If the files with the device's ids were deleted meanwhile, writes them again: the save is
/// written at the end, too, and without the ids, the servers wouldn't recognise its player.
static void KeepIds(const Ids& ids)
{
    for (const auto& [file, id] : {std::pair(idFile, ids.id), {secretFile, ids.secret}})
        if (const std::string path = Storage::PathOf(file); !Files::Exists(path) && !KeptFiles::IsRefused())
            WriteId(path, id);
}

static const Ids& GetIds()
{
    static const Ids ids = [] {
        Engine::AtEnd([] { KeepIds(GetIds()); });
        return Ids();
    }();
    return ids;
}

const std::string& Device::UniqueId() { return GetIds().id; }
const std::string& Device::Secret() { return GetIds().secret; }
const std::string& Device::OldestKey() { return GetIds().oldestKey; }

const std::string& Device::IdForLogs()
{
    static const std::string digest = Encoding::ToHex(Digest::Sha256(UniqueId())).substr(0, 32);
    return digest;
}

void Device::HideId(std::string& text)
{
    if (text.find(UniqueId()) != std::string::npos) text = Text::Replace(text, UniqueId(), IdForLogs());
}

std::string Device::PlatformName() { return EnumText(Util::GetRuntimePlatform()); }

static utsname SystemName()
{
    utsname name{};
    uname(&name);
    return name;
}

std::string Device::OperatingSystem()
{
    utsname name = SystemName();
    return std::string(name.sysname) + " " + name.release + " " + name.machine;
}

std::string Device::Processor() { return SystemName().machine; }

static std::string ReadFromMaker(const char* file, const char* otherwise)
{
    std::ifstream written(std::string("/sys/devices/virtual/dmi/id/") + file);
    std::string text;
    std::getline(written, text);
    text = Text::Trim(text);
    return text.empty() ? otherwise : text;
}

std::string Device::Model() { return ReadFromMaker("product_name", "PC"); }
std::string Device::Manufacturer() { return ReadFromMaker("sys_vendor", "Unknown"); }

std::string Device::CountryCode()
{
    std::string locale = Texts::DeviceLocale();
    size_t line = locale.find('_');
    // true for "de_AT", but not for "es_419", which names a region of several countries
    bool hasCountry = line != std::string::npos && locale.size() == line + 3;
    return hasCountry ? locale.substr(line + 1) : "";
}

std::string Device::CountryName()
{
    std::string start = CountryCode() + "\t";
    for (const std::string& line : Text::Lines(Files::Read("/usr/share/zoneinfo/iso3166.tab").ValueOr({})))
        if (line.starts_with(start)) return line.substr(start.size());
    return {};
}

int64_t Device::VersionCode(const std::string& version)
{
    int64_t code = 0;
    for (const std::string& part : Text::Split(version, ".")) code = code * 10000 + Text::ToInt(part).value_or(0);
    return code;
}
