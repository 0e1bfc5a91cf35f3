// Texts about products, for all screens that show them: the name, the button, and what keeps the player from buying.
#pragma once

#include "shop/StoreDataItem.h"

#include <string>
#include <vector>

class Label;
class PriceTag;

namespace StoreWords {

/// The product's name; for a choice of bundles, that of the chosen one.
std::string TitleOf(const StoreDataItem& product);
/// The button's text in place of a price. Empty if there is a price.
std::string ActionOf(const StoreDataItem& product);
/// Shows either the price or the action on the button.
void ShowCost(const StoreDataItem& product, const Currency& cost, PriceTag& price, Label& action);
/// Whether the usual price may be shown struck through beside a lower one.
bool HasStruckPrices();
/// The usual price, if the product is cheaper now; otherwise empty.
std::string UsualPriceOf(const StoreDataItem& product, int count = 1);
/// The VIP points that the purchase brings; usually empty.
std::string VipPointsOf(const StoreDataItem& product);
/// "-20%", or the catalogue's text; usually empty.
std::string TagOf(const StoreDataItem& product);
/// The product as it is sold without a bonus on its quantity.
StoreDataItem WithoutBonus(StoreDataItem product);
/// Says how many are left, such as "2 of 5 left". For an outfit, says that the player has it; for an offer with several
/// steps, how many are taken; for a subscription, how long it still runs. Empty if there is no limit.
std::string LimitOf(const StoreDataItem& product);

/// The contents of a product. For a subscription that is running, what still comes is listed first.
std::vector<GachaItem> ItemsIn(const StoreDataItem& product);
/// When an item of a subscription comes. Empty for other products.
std::string WhenItComes(const GachaItem& item, const StoreDataItem& product);
/// Whether the item comes with the press of the button, so that a running boost counts for it.
bool ComesAtOnce(const GachaItem& item, const StoreDataItem& product);

/// Why the player can't buy the product now, and until when.
struct Obstacle
{
    std::string text;
    int64_t until = 0; // seconds since 1970; 0: unknown
    bool isLock = false;
};
/// Absent if the player can buy the product.
std::optional<Obstacle> ObstacleOf(const StoreDataItem& product);
/// Says what the player has to do to unlock it.
std::string Explain(const StoreLock& lock);

}
