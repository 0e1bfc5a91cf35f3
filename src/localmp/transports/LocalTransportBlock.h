// What may be in the way of a link that the player wants.
#pragma once

#include "engine/base/Enum.h"

#include <cstdint>

enum class LocalTransportBlock : uint8_t
{
    None,
    PermissionDenied,
    LocationServicesOff,
    PlayServicesUnavailable,
    PluginUnavailable, // the device has no such link
    RadioOff,
    NetworkUnavailable
};
const EnumTable& NamesOf(LocalTransportBlock);
