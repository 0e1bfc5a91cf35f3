/*
 * Takes a snapshot of the radios and compares two of them to find out whether this device lost its
 * own link. A value that is absent never counts as a loss, so where nothing can be read, the
 * answer is None.
 */
#include "localmp/transports/LocalRadioProbe.h"

#include "engine/data/Text.h"
#include "localmp/transports/wifi/LanUdpDiscovery.h"

std::string LocalRadioState::ToText() const
{
    auto word = [](std::optional<bool> isOn) { return !isOn ? "?" : *isOn ? "on" : "off"; };
    return Text::Format("lan={0} wifi={1} bt={2}", word(OnLan), word(WifiRadioOn), word(BluetoothOn));
}

/// Tells for Wi-Fi whether the device is in a local network. All other values are missing, since a desktop doesn't
/// report the state of its radios.
LocalRadioState LocalRadioProbe::Read(LocalTransportKind kind)
{
    LocalRadioState state;
    if (kind == LocalTransportKind::Wifi) state.OnLan = LanUdpDiscovery::IsOnLocalNetwork();
    return state;
}

LocalOwnLinkLoss LocalRadioProbe::Decide(LocalTransportKind kind, const LocalRadioState& atStart,
                                         const LocalRadioState& now)
{
    auto wentOff = [&](std::optional<bool> LocalRadioState::* radio) {
        // Only a change from known on to known off counts: a missing value is taken as off at the
        // start, and as on now.
        return (atStart.*radio).value_or(false) && !(now.*radio).value_or(true);
    };
    bool usesBluetooth = kind == LocalTransportKind::Bluetooth || kind == LocalTransportKind::Nearby;
    // Bluetooth is looked at first, so a Nearby link that lost both radios reports Bluetooth.
    if (usesBluetooth && wentOff(&LocalRadioState::BluetoothOn)) return LocalOwnLinkLoss::Bluetooth;
    if (kind == LocalTransportKind::Bluetooth) return LocalOwnLinkLoss::None;
    bool isWifi = kind == LocalTransportKind::Wifi;
    // Wi-Fi links depend on being in a network, the other kinds that get here on the radio itself.
    return wentOff(isWifi ? &LocalRadioState::OnLan : &LocalRadioState::WifiRadioOn) ? LocalOwnLinkLoss::Network
                                                                                     : LocalOwnLinkLoss::None;
}
