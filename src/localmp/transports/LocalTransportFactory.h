// Chooses what carries the next match: the kind of link that the player wants, or Wi-Fi where this device can't, and
// then tells what is in the way.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <memory>
#include <string>

class ILocalTransport;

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

namespace LocalTransportFactory {

inline constexpr LocalTransportKind DefaultPreferred = LocalTransportKind::Nearby;
inline LocalTransportKind Preferred = DefaultPreferred;
/// Once the player has asked for such a link, he may be asked to allow it.
inline bool MayPromptForPermissions = false;

std::unique_ptr<ILocalTransport> Create();

// How the latest one came about.
LocalTransportKind ActiveKind();
LocalTransportBlock Block();
inline bool IsBlocked() { return Block() != LocalTransportBlock::None; }
std::string Describe();

/// What the player reads of it; a key.
std::string DescribeBlockTerm(LocalTransportBlock block);
/// Only a hint, which he may pass over.
inline bool IsAdvisory(LocalTransportBlock block) { return block == LocalTransportBlock::NetworkUnavailable; }

}
