// Owns the game's only session between devices, and updates it in every frame.
#pragma once

#include <memory>

class ILocalTransport;
class LocalMpSessionService;

namespace LocalMpSessionRuntime {

/// The current session; null if there is none.
LocalMpSessionService* Current();
/// Creates a session if there is none, over the link that LocalTransportFactory chooses.
LocalMpSessionService& EnsureCreated();
/// Replaces the current session by one over this link.
LocalMpSessionService& Begin(std::unique_ptr<ILocalTransport> transport);
/// Tells the other device that this player has left. The session object stays in memory through the next frame: its own
/// handlers may call this, and code that fetches the current session once a frame may use the old one until then.
void Shutdown();

}
