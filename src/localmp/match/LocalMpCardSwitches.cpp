#include "localmp/match/LocalMpCardSwitches.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "services/remotedata/PluginsManager.h"

bool LocalMpCardSwitches::IsShown(eMultiplayerConnectionType card)
{
    const bool isWifi = card == eMultiplayerConnectionType::WIFI;
    const std::string remote =
        Text::Trim(PluginsManager::GetVariableValue(isWifi ? "ENABLE_LOCAL_MP_WIFI" : "ENABLE_LOCAL_MP_BLUETOOTH"));
    if (!remote.empty()) return remote != "0" && Text::ToLower(remote) != "false";
    const LOCAL_MULTIPLAYER_CONFIG& usual = GameVariables::Instance().LocalMultiplayerConfig;
    return isWifi ? usual.WifiEnabled : usual.BluetoothEnabled;
}
