// What is sent to the first service that measures where players come from, under the names that it has reserved. Names
// and accounts of players aren't sent.
// At rest: the token by which the service learns that the game was removed. Only phones have one.
#pragma once

#include <string>

struct AdsImpressionData;

namespace QVAppsFlyer {

/// Starts the service with the keys in ServiceSettings.
void Initialize();
void SendLoginEvent();
void SendCompleteRegistrationEvent(const std::string& loginType);
void LevelAchievedEvent(int level, int64_t score);
void TutorialCompleteEvent(const std::string& id);
void LogPurchaseEvent(const std::string& productId, const std::string& currency, double price,
                      const std::string& orderId);
void LogIronsourceAdRevenue(const AdsImpressionData& impression);

}
