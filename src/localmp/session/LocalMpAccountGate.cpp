#include "localmp/session/LocalMpAccountGate.h"

#include "engine/base/Fnv1a.h"
#include "localmp/transports/LocalMpInstallId.h"
#include "localmp/transports/wifi/LanUdpDiscovery.h"
#include "online/AsyncGameManager.h"

std::string LocalMpAccountGate::NameOfGuest(const std::string& name, const std::string& installId,
                                            const std::string& address)
{
    return name + " " + std::to_string(1000 + Fnv1a::Hash32(installId + address) % 9000);
}

static std::string OwnName()
{
    const std::string name = AsyncGameManager::GetUserName();
    if (!AsyncGameManager::IsGuest()) return name;
    return LocalMpAccountGate::NameOfGuest(name, LocalMpInstallId::Value(), LanUdpDiscovery::ResolveBestLocalAddress());
}

Result<std::string> LocalMpAccountGate::TryGetLoggedInAccount()
{
    std::string name = ResolveAccount ? ResolveAccount().value_or("") : OwnName();
    if (!name.empty()) return name;
    return Failure{ResolveAccount ? "Not logged in (ResolveAccount). Local MP requires an account name."
                                  : "Not logged in. Local MP requires a logged-in account with a name."};
}
