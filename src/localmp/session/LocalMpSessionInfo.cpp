#include "localmp/session/LocalMpSessionInfo.h"

#include "engine/data/Texts.h"
#include "localmp/protocol/PeerNames.h"

std::string LocalMpSessionInfo::OpponentName() const
{
    const std::string& name = PeerAccountDisplayName.empty() ? PeerDeviceName : PeerAccountDisplayName;
    return name.empty() ? Texts::Get("k_MP_NAME_YOUR_OPPONENT") : PeerNames::Colored(name);
}
