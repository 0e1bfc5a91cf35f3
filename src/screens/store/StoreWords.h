// What the store says of a product, wherever it shows one: what it is called, what its button does, and what keeps the
// player from it.
#pragma once

#include "shop/StoreDataItem.h"

#include <string>
#include <vector>

class Label;
class PriceTag;

namespace StoreWords {

/// Of a choice of bundles, the chosen one.
std::string TitleOf(const StoreDataItem& product);
/// In place of a price. Empty where there is one to pay.
std::string ActionOf(const StoreDataItem& product);
/// On its button: one of both.
void ShowCost(const StoreDataItem& product, const Currency& cost, PriceTag& price, Label& action);
/// Whether a usual price that is higher may stand beside what something costs, struck through.
bool HasStruckPrices();
/// Where it is cheaper than usual. Empty for most.
std::string UsualPriceOf(const StoreDataItem& product, int count = 1);
/// What its purchase brings whoever has a VIP pass. Empty for most.
std::string VipPointsOf(const StoreDataItem& product);
/// "-20%", or what the catalogue says. Empty for most.
std::string TagOf(const StoreDataItem& product);
/// As it is sold without a bonus on its quantity.
StoreDataItem WithoutBonus(StoreDataItem product);
/// "2 of 5 left"; of an outfit that he has, just that; of an offer with several steps, how far he is; of what he
/// subscribes to, how long it still comes. Empty where he may buy any number.
std::string LimitOf(const StoreDataItem& product);

/// What is in it. Whoever has subscribed sees first what still comes.
std::vector<GachaItem> ItemsIn(const StoreDataItem& product);
/// Of a thing in a subscription. Empty for what is bought once.
std::string WhenItComes(const GachaItem& item, const StoreDataItem& product);
/// With the press on its button, and with what a drink adds now. What comes later may bring less.
bool ComesAtOnce(const GachaItem& item, const StoreDataItem& product);

/// Why he can't have it now, and until when. Without a time it isn't known.
struct Obstacle
{
    std::string text;
    int64_t until = 0; // seconds since 1970
    bool isLock = false;
};
/// Absent where he can.
std::optional<Obstacle> ObstacleOf(const StoreDataItem& product);
/// What he would have to do for it.
std::string Explain(const StoreLock& lock);

}
