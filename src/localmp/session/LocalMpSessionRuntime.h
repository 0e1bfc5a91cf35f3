// Keeps the game's one session between devices, and ticks it with every frame.
#pragma once

#include <memory>

class ILocalTransport;
class LocalMpSessionService;

namespace LocalMpSessionRuntime {

/// Null when there is none.
LocalMpSessionService* Current();
/// Over the link that LocalTransportFactory chooses, where there was none.
LocalMpSessionService& EnsureCreated();
/// Over this link, in place of the one before.
LocalMpSessionService& Begin(std::unique_ptr<ILocalTransport> transport);
/// The other one hears that this player has left. The session's memory lives through the next frame: its own handlers
/// may end it, and whoever looks for the current one once a frame still asks this one until then.
void Shutdown();

}
