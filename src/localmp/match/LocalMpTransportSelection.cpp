/*
 * Maps the chosen card to a kind of link and stores it as the preferred one. An idle session that
 * doesn't suit the choice is shut down.
 */
#include "localmp/match/LocalMpTransportSelection.h"

#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/LocalTransportFactory.h"

LocalTransportKind LocalMpTransportSelection::TransportFor(eMultiplayerConnectionType card)
{
    return card == eMultiplayerConnectionType::WIFI ? LocalTransportKind::Wifi
                                                    : LocalTransportFactory::DefaultPreferred;
}

void LocalMpTransportSelection::Apply(eMultiplayerConnectionType card)
{
    LocalTransportFactory::Preferred = TransportFor(card);
    const LocalMpSessionService* session = LocalMpSessionRuntime::Current();
    const bool isOther = LocalTransportFactory::ActiveKind() != LocalTransportFactory::Preferred;
    // Only an idle session is dropped. A blocked link is a reason even if its kind is already the
    // right one.
    if (session && session->State() == LocalMpSessionState::Idle && (isOther || LocalTransportFactory::IsBlocked()))
        LocalMpSessionRuntime::Shutdown();
}
