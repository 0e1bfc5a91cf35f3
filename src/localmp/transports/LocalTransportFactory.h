// Chooses what carries the next match: the kind of link that the player wants, or Wi-Fi if this device can't use it;
// then it also tells what prevented the wish.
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

/// The key of the text that tells the player about the problem.
// At rest: waits for a button that opens those of the phone's settings that help.
std::string DescribeBlockTerm(LocalTransportBlock block);
/// Whether the problem is only a hint, which the player may ignore.
inline bool IsAdvisory(LocalTransportBlock block) { return block == LocalTransportBlock::NetworkUnavailable; }

}
