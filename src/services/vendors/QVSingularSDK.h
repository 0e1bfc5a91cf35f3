// What is sent to the second service that measures where players come from, under the names that it has reserved. Names
// and accounts of players aren't sent.
// At rest: the token by which the service learns that the game was removed. Only phones have one.
#pragma once

#include <string>

struct PurchaseDetails
{
    std::string productId, title, currencyCode, orderId;
    double price = 0.0;
    bool isSubscription = false;
};

namespace QVSingularSDK {

/// Starts the service with the keys in ServiceSettings.
void Initialize();
void AdRevenueIronsource(double revenue);
void InAppPurchaseEvent(const PurchaseDetails& purchase);
void TutorialCompleteEvent(int step);
void LevelAchievedEvent(int level);

}
