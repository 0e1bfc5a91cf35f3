// Chooses over which kind of link the next match is played: the kind that the player wants, or Wi-Fi if this device
// can't use that kind. In the second case, it also tells the reason.
#pragma once

#include "localmp/transports/LocalTransportBlock.h"
#include "localmp/transports/LocalTransportKind.h"

#include <functional>
#include <memory>
#include <string>

class IApplePeerNative;
class IBtNative;
class ILocalTransport;
class INearbyNative;

namespace LocalTransportFactory {

inline constexpr LocalTransportKind DefaultPreferred = LocalTransportKind::Nearby;
inline LocalTransportKind Preferred = DefaultPreferred;
/// The device's own radios. A desktop has none.
struct Radios
{
    std::function<std::unique_ptr<IBtNative>()> Bluetooth;
    std::function<std::unique_ptr<INearbyNative>()> Nearby;
    std::function<std::unique_ptr<IApplePeerNative>()> ApplePeer;
};
inline auto& OwnRadios = *new Radios;

std::unique_ptr<ILocalTransport> Create();

// The kind of link that was chosen last.
LocalTransportKind ActiveKind();
LocalTransportBlock Block();
inline bool IsBlocked() { return Block() != LocalTransportBlock::None; }
std::string Describe();

/// The key of the text that tells the player why the wanted kind of link can't be used.
std::string DescribeBlockTerm(LocalTransportBlock block);
/// Whether the reason is only a hint, so that the player may try the link anyway.
inline bool IsAdvisory(LocalTransportBlock block) { return block == LocalTransportBlock::NetworkUnavailable; }

}
