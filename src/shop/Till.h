// Sells products: the player pays and gets the product, and both are saved at once.
//
//     Till::Buy(*product, 1, [this](bool isBought) { Refresh(); });
#pragma once

#include "engine/base/Event.h"

#include <functional>
#include <string>
#include <vector>

class RewardItem;
class StoreDataItem;

namespace Till {

using Answer = std::function<void(bool isBought)>;

/// Raised with each product, and how many were bought.
[[clang::no_destroy]] inline constinit Event<const StoreDataItem&, int> OnStoreItemPurchaseSuccessEvent;

/// Sells the product. `answer` is always called; for products that cost real money, in a later frame. If the player
/// chooses one of several bundles, `product` must contain the choice.
void Buy(const StoreDataItem& product, int count, const Answer& answer);
/// Gives a product for which the player has watched a video instead of paying. False if the player may not have it.
bool GiveForVideo(const StoreDataItem& product);
/// Whether the player may buy that many, regardless of the price.
bool CanBuy(const StoreDataItem& product, int count);

/// Renews or ends subscriptions of the platform's store whose time is over, as that store says. If a subscription of
/// the game itself is over, the player gets what wasn't collected. To be called once it is known who plays.
void UpdateSubscriptions();
/// Gives the player what a subscription contains for each day that wasn't collected yet, and returns it. Only for
/// subscriptions that the game itself manages, not the platform's store. Empty if there is nothing.
std::vector<RewardItem> CollectSubscription(const StoreDataItem& product);

}
