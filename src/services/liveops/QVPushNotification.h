// Notices that reach the player while the game isn't open.
#pragma once

#include <cstdint>
#include <map>
#include <string>

struct PushNotificationData
{
    int pnid = 0; // number of the notice's topic; a new notice replaces an older one with the same number
    std::string title;
    std::string message;
    std::string channelName = "QuovaneGames";
    bool isLocalNotification = false;
};

// At rest: a service that shows notices while the game is closed, as phones have one. Without it, planned notices are
// only stored.
namespace QVPushNotification {

struct Planned
{
    PushNotificationData data;
    int64_t timeInMillis = 0; // milliseconds until the notice is shown
    std::string image;
};
inline auto& planned = *new std::map<int, Planned>;

inline void ScheduleLocalNotification(PushNotificationData data, int64_t timeInMillis, std::string image)
{
    int id = data.pnid;
    if (timeInMillis > 0) planned[id] = {std::move(data), timeInMillis, std::move(image)};
}
inline void CancelLocalNotification(int id) { planned.erase(id); }

inline void SetIsGameInBackground(bool) {}
inline void AddScriptWithPluginManager() {}
inline void RegisterForPushNotification(const std::string& /*gameId*/, const std::string& /*url*/) {}

}
