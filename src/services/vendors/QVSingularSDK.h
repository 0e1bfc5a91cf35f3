// What the second service that measures where players come from is told, in the names that it has reserved. No name or
// account of a player is among it.
#pragma once

#include <string>

struct PurchaseDetails
{
    std::string productId, title, currencyCode, orderId;
    double price = 0.0;
    bool isSubscription = false;
};

namespace QVSingularSDK {

/// With the keys of ServiceSettings.
void Initialize();
void AdRevenueIronsource(double revenue);
void InAppPurchaseEvent(const PurchaseDetails& purchase);
void TutorialCompleteEvent(int step);
void LevelAchievedEvent(int level);

}
