// What carries a local match, and the systems on which the devices run. The numbers are sent between devices.
#pragma once

#include "engine/base/Enum.h"

#include <cstdint>

enum class LocalTransportKind : uint8_t
{
    Wifi,
    Bluetooth,
    Nearby,
    ApplePeer
};
const EnumTable& NamesOf(LocalTransportKind);

enum class LocalOsFamily : uint8_t
{
    Unknown,
    Android,
    Ios,
    Windows,
    Other
};
const EnumTable& NamesOf(LocalOsFamily);
