// Notices that reach the player while he isn't in the game.
#pragma once

#include <string>

// At rest: the registration with the server, the night-time settings, and knowing when the game is in the background.
namespace QVPushNotification {

inline void SetIsGameInBackground(bool) {}
inline void AddScriptWithPluginManager() {}
inline void RegisterForPushNotification(const std::string& /*gameId*/, const std::string& /*url*/) {}

}
