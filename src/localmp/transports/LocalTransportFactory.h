// Chooses what carries the next match: the kind of link that the player wants, or Wi-Fi where this device can't, and
// then tells what is in the way.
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

// How the latest one came about.
LocalTransportKind ActiveKind();
LocalTransportBlock Block();
inline bool IsBlocked() { return Block() != LocalTransportBlock::None; }
std::string Describe();

/// What the player reads of it; a key.
// At rest: a button to those of the phone's settings that help.
std::string DescribeBlockTerm(LocalTransportBlock block);
/// Only a hint, which he may pass over.
inline bool IsAdvisory(LocalTransportBlock block) { return block == LocalTransportBlock::NetworkUnavailable; }

}
