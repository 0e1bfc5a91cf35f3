/*
 * Compares protocol numbers for equality, so a newer device is refused just like an older one. The
 * game's version is stored, but not compared.
 */
#include "localmp/session/LocalMpVersionGate.h"

#include "engine/data/Text.h"
#include "localmp/protocol/LocalMpNetConstants.h"
#include "services/platform/Device.h"

LocalMpVersionGate::LocalMpVersionGate()
    : LocalMpVersionGate(LocalMpNetConstants::ProtocolVersion, Device::BuildVersion())
{}

LocalMpVersionGate::LocalMpVersionGate(int protocolVersion, std::string appVersion)
    : LocalProtocolVersion(protocolVersion), LocalAppVersion(std::move(appVersion))
{}

Result<void> LocalMpVersionGate::TryValidate(int remoteProtocolVersion) const
{
    if (remoteProtocolVersion == LocalProtocolVersion) return {};
    // With 3 here and 4 there, the text ends in "local=3 remote=4".
    return Failure{
        Text::Format("Version mismatch: protocol local={0} remote={1}", LocalProtocolVersion, remoteProtocolVersion)};
}
