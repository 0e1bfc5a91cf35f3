#include "services/platform/Device.h"

#include "engine/data/Encoding.h"
#include "engine/data/Storage.h"
#include "services/platform/RuntimePlatform.h"

#include <random>
#include <sys/utsname.h>

std::string Device::NewId()
{
    std::random_device random;
    std::string bytes;
    for (int i = 0; i < 16; ++i) bytes += static_cast<char>(random());
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40); // marks it as a random one
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
    return Encoding::ToHex(bytes);
}

static std::string ReadOrMakeId()
{
    constexpr const char* file = "device-id";
    std::string known = Storage::Read(file).ValueOr({});
    if (known.size() == 32 && Encoding::FromHex(known)) return known;
    std::string made = Device::NewId();
    (void)Storage::Write(file, made); // a failure is logged, and the id then lasts for this run
    return made;
}

const std::string& Device::UniqueId()
{
    static const std::string id = ReadOrMakeId();
    return id;
}

std::string Device::PlatformName() { return EnumText(Util::GetRuntimePlatform()); }

std::string Device::OperatingSystem()
{
    utsname name{};
    uname(&name);
    return std::string(name.sysname) + " " + name.release + " " + name.machine;
}
