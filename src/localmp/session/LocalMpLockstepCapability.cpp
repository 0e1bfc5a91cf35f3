#include "localmp/session/LocalMpLockstepCapability.h"

#include "determinism/tables/FightContent.h"
#include "engine/data/Text.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "services/platform/Device.h"

namespace LocalMpLockstepCapability {

/// Asks a function that the game provides. If it is missing or throws an exception, the default value is used.
template <class T> static T CallProvider(const std::function<T()>& provider, T otherwise)
{
    if (!provider) return otherwise;
    try {
        return provider();
    } catch (const std::exception& error) {
        LocalMpLog::Error("What the game brings to a lockstep match is missing", error);
        return otherwise;
    }
}

bool SwitchOn() { return LocalMpQaSwitches::Get().LockstepFights || CallProvider(Game.Switch, false); }
int InputDelayFrames() { return CallProvider(Game.InputDelay, 3); }
int MotionTablePlanCode() { return CallProvider(Game.MotionTablePlan, 0); }

void FillHello(LocalMpProtocol::HelloPayload& hello)
{
    hello.lockstep = SwitchOn();
    hello.abi = sizeof(void*) == 8 ? "64bit" : "32bit";
    hello.buildGuid = Device::BuildVersion();
    hello.mathfp = CallProvider(Game.MathFingerprint, std::string());
    hello.content = Text::Format("{0:x16}", FightContent::Get().shipped);
    hello.packages = Text::Format("{0:x16}", FightContent::Get().all);
    hello.tables = CallProvider(Game.Tables, std::string());
}

Result<void> CompareContent(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote)
{
    const bool isTold = local.lockstep && remote.lockstep && !remote.content.empty();
    if (!isTold || local.content == remote.content) return {};
    return Failure{"Fights differ: content local=" + local.content + " remote=" + remote.content};
}

Result<void> Agree(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote)
{
    if (!local.lockstep) return Failure{"local switch off"};
    if (!remote.lockstep) return Failure{"peer switch off or peer build without lockstep"};
    return {};
}

Result<void> Accept(const LocalMpProtocol::HelloPayload& local, const LocalMpProtocol::HelloPayload& remote)
{
    return local.lockstep ? Agree(local, remote) : Result<void>();
}

}
