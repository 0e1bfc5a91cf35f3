// What may prevent the link that the player has chosen.
#pragma once

#include "engine/base/Enum.h"

#include <cstdint>

enum class LocalTransportBlock : uint8_t
{
    None,
    PermissionDenied,
    LocationServicesOff,
    PlayServicesUnavailable,
    PluginUnavailable, // the device doesn't support this kind of link
    RadioOff,
    NetworkUnavailable
};
const EnumTable& NamesOf(LocalTransportBlock);
