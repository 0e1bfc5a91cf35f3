// Where the player buys: he pays, gets what he paid for, and both are saved at once.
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

/// Each product, and how often.
[[clang::no_destroy]] inline constinit Event<const StoreDataItem&, int> OnStoreItemPurchaseSuccessEvent;

/// The answer always comes; for what costs money, in a later frame. Where the product is a choice of bundles, it says
/// which.
void Buy(const StoreDataItem& product, int count, const Answer& answer);
/// Gives a product for which he has watched a video in place of paying. False where he may not have it.
bool Earn(const StoreDataItem& product);
/// Whether he may buy so many, apart from the price.
bool CanBuy(const StoreDataItem& product, int count);

/// Once the player is known: those subscriptions of the platform's store whose time is over go on or end, as it says.
/// Of the game's own, he is given what he hasn't collected.
void FollowSubscriptions();
/// What a subscription of the game gives, for each day that he hasn't had. Empty where there is none.
std::vector<RewardItem> CollectSubscription(const StoreDataItem& product);

}
