// Tells a device that has left its network from one whose opponent is silent.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <optional>
#include <string>

/// Absent where the device can't tell.
struct LocalRadioState
{
    std::optional<bool> OnLan;
    std::optional<bool> WifiRadioOn;
    std::optional<bool> BluetoothOn;

    std::string ToText() const;
};

enum class LocalOwnLinkLoss : uint8_t
{
    None,
    Network,
    Bluetooth
};

namespace LocalRadioProbe {

/// What matters for that kind of link.
LocalRadioState Read(LocalTransportKind kind);
/// What has gone off here since then.
LocalOwnLinkLoss Decide(LocalTransportKind kind, const LocalRadioState& atStart, const LocalRadioState& now);

}
