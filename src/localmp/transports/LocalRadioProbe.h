// Tells whether a silent link is this device's fault, because it has left its network, or the opponent's.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <optional>
#include <string>

/// The state of this device's radios. Values are absent if the device can't tell them.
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

/// The state of the radios that this kind of link needs.
LocalRadioState Read(LocalTransportKind kind);
/// Which of the radios that the link needs was switched off on this device since `atStart` was read.
LocalOwnLinkLoss Decide(LocalTransportKind kind, const LocalRadioState& atStart, const LocalRadioState& now);

}
