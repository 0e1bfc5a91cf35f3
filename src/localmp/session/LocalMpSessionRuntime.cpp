#include "localmp/session/LocalMpSessionRuntime.h"

#include "engine/Engine.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/LocalTransportFactory.h"

namespace {

struct Runtime
{
    std::unique_ptr<LocalMpSessionService> current;
    std::vector<std::unique_ptr<LocalMpSessionService>> ended, endedBefore;
    Connection frames;
};
Runtime& Get()
{
    static auto* runtime = new Runtime;
    return *runtime;
}

/// Updates the session, in each frame before the fight's steps run: they need the other player's presses.
void Tick()
{
    Get().endedBefore = std::exchange(Get().ended, {});
    if (LocalMpSessionService* session = LocalMpSessionRuntime::Current()) session->Tick(Time::UnscaledDelta());
}

}

LocalMpSessionService* LocalMpSessionRuntime::Current() { return Get().current.get(); }

LocalMpSessionService& LocalMpSessionRuntime::EnsureCreated()
{
    return Current() ? *Current() : Begin(LocalTransportFactory::Create());
}

LocalMpSessionService& LocalMpSessionRuntime::Begin(std::unique_ptr<ILocalTransport> transport)
{
    Shutdown();
    if (!Get().frames) {
        Get().frames = Loop::ReadInput().Connect(Tick);
        Engine::AtEnd([] { Shutdown(), Get() = {}; }); // informs the other device that this one leaves
    }
    Get().current = std::make_unique<LocalMpSessionService>(std::move(transport));
    return *Get().current;
}

void LocalMpSessionRuntime::Shutdown()
{
    std::unique_ptr<LocalMpSessionService> session = std::move(Get().current);
    if (!session) return;
    session->QuitSession("quit");
    session->Dispose();
    Get().ended.push_back(std::move(session));
}
