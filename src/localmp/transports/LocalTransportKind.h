// What carries a local match, and what the devices run on. The numbers travel between them.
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
