#include "localmp/session/LocalMpAccountGate.h"

#include "online/AsyncGameManager.h"

Result<std::string> LocalMpAccountGate::TryGetLoggedInAccount()
{
    std::string name = ResolveAccount ? ResolveAccount().value_or("") : AsyncGameManager::GetUserName();
    if (!name.empty()) return name;
    return Failure{ResolveAccount ? "Not logged in (ResolveAccount). Local MP requires an account name."
                                  : "Not logged in. Local MP requires a logged-in account with a name."};
}
