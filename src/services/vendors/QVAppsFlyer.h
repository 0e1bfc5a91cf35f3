// What the first service that measures where players come from is told, in the names that it has reserved. No name or
// account of a player is among it.
#pragma once

#include <string>

struct AdsImpressionData;

namespace QVAppsFlyer {

/// With the keys of ServiceSettings.
void Initialize();
void SendLoginEvent();
void SendCompleteRegistrationEvent(const std::string& loginType);
void LevelAchievedEvent(int level, int64_t score);
void TutorialCompleteEvent(const std::string& id);
void LogPurchaseEvent(const std::string& productId, const std::string& currency, double price,
                      const std::string& orderId);
void LogIronsourceAdRevenue(const AdsImpressionData& impression);

}
