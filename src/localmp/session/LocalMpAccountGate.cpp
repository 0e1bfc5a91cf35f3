#include "localmp/session/LocalMpAccountGate.h"

#include "engine/base/Fnv1a.h"
#include "localmp/transports/LocalMpInstallId.h"
#include "online/AsyncGameManager.h"

/// Players without an account would all have the same name, so four digits are added that differ between devices.
static std::string OwnName()
{
    const std::string name = AsyncGameManager::GetUserName();
    if (!AsyncGameManager::IsGuest()) return name;
    return name + " " + std::to_string(1000 + Fnv1a::Hash32(LocalMpInstallId::Value()) % 9000);
}

Result<std::string> LocalMpAccountGate::TryGetLoggedInAccount()
{
    std::string name = ResolveAccount ? ResolveAccount().value_or("") : OwnName();
    if (!name.empty()) return name;
    return Failure{ResolveAccount ? "Not logged in (ResolveAccount). Local MP requires an account name."
                                  : "Not logged in. Local MP requires a logged-in account with a name."};
}
