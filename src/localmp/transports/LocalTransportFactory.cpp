/*
 * Tries the preferred kind of link and falls back to Wi-Fi, so Create always returns a transport.
 * Each attempt replaces one stored outcome, from which the active kind, the block and the log text
 * are read afterwards. These therefore describe the latest Create, while the preference is read
 * afresh at each call and may have changed since.
 */
#include "localmp/transports/LocalTransportFactory.h"

#include "engine/base/EnumTable.h"
#include "engine/data/Text.h"
#include "engine/net/LocalNetworks.h"
#include "localmp/transports/radio/ApplePeerTransport.h"
#include "localmp/transports/radio/BluetoothRfcommTransport.h"
#include "localmp/transports/radio/NearbyTransport.h"
#include "localmp/transports/wifi/WifiUdpTransport.h"

const EnumTable& NamesOf(LocalTransportBlock)
{
    // Each number has to equal the value of its enumerator in LocalTransportBlock.
    static const EnumTable names{{"None", 0},
                                 {"PermissionDenied", 1},
                                 {"LocationServicesOff", 2},
                                 {"PlayServicesUnavailable", 3},
                                 {"PluginUnavailable", 4},
                                 {"RadioOff", 5},
                                 {"NetworkUnavailable", 6}};
    return names;
}

namespace LocalTransportFactory {

// The defaults describe plain Wi-Fi with nothing in the way, which is also what is reported before
// the first Create.
struct Outcome
{
    LocalTransportKind kind = LocalTransportKind::Wifi;
    LocalTransportBlock block = LocalTransportBlock::None;
    std::string fallback; // why the preferred kind of link wasn't used
};
static Outcome& Latest()
{
    static Outcome latest;
    return latest;
}

LocalTransportKind ActiveKind() { return Latest().kind; }
LocalTransportBlock Block() { return Latest().block; }

static Outcome BlockedBy(LocalTransportBlock block, const std::string& detail = {})
{
    // The kind stays Wi-Fi, since that is what Create falls back to. RadioOff with the detail "x"
    // gives "blocked: RadioOff (x)".
    return {.block = block, .fallback = "blocked: " + EnumText(block) + (detail.empty() ? "" : " (" + detail + ")")};
}

/// Chooses Wi-Fi because Bluetooth can't be used. The player isn't asked.
static Outcome WithoutBluetooth(LocalTransportBlock why, const std::string& detail)
{
    // The block is left at None in both cases, so IsBlocked stays false and the reason only shows
    // up in the text of Describe.
    if (why == LocalTransportBlock::RadioOff) return {.fallback = "bluetooth adapter is off"};
    return {.fallback = "plugin unavailable: " + (detail.empty() ? "unknown" : detail)};
}

/// Creates a link over this kind of radio. Null if the device has no such radio or can't use it; the reason is stored.
template <class Transport, class Native>
static std::unique_ptr<ILocalTransport> Over(const std::function<std::unique_ptr<Native>()>& radio)
{
    // If no function was set for this radio, the Native class itself is created, so it must be
    // constructible without arguments.
    std::unique_ptr<Native> native = radio ? radio() : std::make_unique<Native>();
    if (Result<void> works = native->CanWork(); !works) {
        // The error code of CanWork is taken as the number of a LocalTransportBlock, so the two
        // must stay in step.
        const auto block = static_cast<LocalTransportBlock>(works.Why().code);
        const bool isBluetooth = Preferred == LocalTransportKind::Bluetooth;
        // Both functions need the same parameter types, because one of them is picked here and
        // then called.
        Latest() = (isBluetooth ? WithoutBluetooth : BlockedBy)(block, works.Error());
        return nullptr;
    }
    Latest() = {.kind = Preferred};
    return std::make_unique<Transport>(std::move(native));
}

static std::unique_ptr<ILocalTransport> CreatePreferred()
{
    switch (Preferred) {
    case LocalTransportKind::Bluetooth:
        return Over<BluetoothRfcommTransport>(OwnRadios.Bluetooth);
    case LocalTransportKind::Nearby:
        return Over<NearbyTransport>(OwnRadios.Nearby);
    case LocalTransportKind::ApplePeer:
        return Over<ApplePeerTransport>(OwnRadios.ApplePeer);
    case LocalTransportKind::Wifi:
        break;
    }
    // Being outside a local network is only recorded. The null result makes Create build the Wi-Fi
    // transport in any case.
    Latest() = LanUdpDiscovery::IsOnLocalNetwork() ? Outcome() : BlockedBy(LocalTransportBlock::NetworkUnavailable);
    return nullptr;
}

std::unique_ptr<ILocalTransport> Create()
{
    std::unique_ptr<ILocalTransport> preferred = CreatePreferred();
    // Null means either that Wi-Fi was wanted or that the wanted radio can't work; the stored
    // outcome tells which.
    return preferred ? std::move(preferred) : std::make_unique<WifiUdpTransport>();
}

std::string Describe()
{
    const auto& [kind, block, fallback] = Latest();
    bool isBluetooth = Preferred == LocalTransportKind::Bluetooth;
    // Here btEnabled means that Bluetooth is the preferred kind, not that the radio is on. If its
    // adapter is off, transport and preferred differ, and the fallback text at the end says why.
    std::string text = Text::Format("transport={0} preferred={1} btEnabled={2}", kind, Preferred, isBluetooth);
    if (IsBlocked()) text += Text::Format(" block={0}", block);
    return fallback.empty() ? text : text + " fallback=" + fallback;
}

std::string DescribeBlockTerm(LocalTransportBlock block)
{
    switch (block) {
    case LocalTransportBlock::PermissionDenied:
        // The wording follows the current preference, as the block itself doesn't tell which kind
        // of link lacked the permission.
        return Preferred == LocalTransportKind::ApplePeer ? "k_MP_BLOCK_PERMISSION_IOS"
                                                          : "k_MP_BLOCK_PERMISSION_ANDROID";
    case LocalTransportBlock::LocationServicesOff:
        return "k_MP_BLOCK_LOCATION_OFF";
    case LocalTransportBlock::PlayServicesUnavailable:
        return "k_MP_BLOCK_PLAY_SERVICES";
    case LocalTransportBlock::PluginUnavailable:
        return "k_MP_BLOCK_UNAVAILABLE";
    case LocalTransportBlock::RadioOff:
        return "k_MP_BLOCK_BLUETOOTH_OFF";
    case LocalTransportBlock::NetworkUnavailable:
        // The network is looked at when the text is requested, not when the block was stored.
        return HasIpv6Network() ? "k_MP_BLOCK_IPV6_ONLY" : "k_MP_BLOCK_WIFI_NETWORK";
    case LocalTransportBlock::None:
        break;
    }
    // An empty key means that there is nothing to tell the player.
    return {};
}

}
