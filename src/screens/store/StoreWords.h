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
/// Returns the text that the button shows in place of a price. Empty if there is a price.
std::string ActionOf(const StoreDataItem& product);
/// Shows either the price or the action on the button.
void ShowCost(const StoreDataItem& product, const Currency& cost, PriceTag& price, Label& action);
/// Whether the usual price may be shown, struck through, beside a reduced one.
bool HasStruckPrices();
/// The usual price, if the product is cheaper now; otherwise empty.
std::string UsualPriceOf(const StoreDataItem& product, int count = 1);
/// The VIP points that the purchase brings; usually empty.
std::string VipPointsOf(const StoreDataItem& product);
/// The product's advantage: "-20%", or a text from the catalogue; usually empty.
std::string TagOf(const StoreDataItem& product);
/// Returns a copy of the product with its usual quantity, without the bonus.
StoreDataItem WithoutBonus(StoreDataItem product);
/// Says how many the player can still buy, such as "2 of 5 left". For an outfit, says that the player has it; for an
/// offer with several parts, how many parts are taken; for a subscription, how long it still runs. Empty if there is no
/// limit.
std::string LimitOf(const StoreDataItem& product);

/// The contents of a product. For a subscription that is running, the items that still have to come are listed first.
std::vector<GachaItem> ItemsIn(const StoreDataItem& product);
/// Says when an item of a subscription comes. Empty for other products.
std::string WhenItComes(const GachaItem& item, const StoreDataItem& product);
/// Whether the player gets the item as soon as they press the button, so that a boost that is running now applies to
/// it.
bool ComesAtOnce(const GachaItem& item, const StoreDataItem& product);

/// Why the player can't buy the product now, and until when.
struct Obstacle
{
    std::string text;
    int64_t until = 0; // seconds since 1970; 0: unknown
    bool isLock = false;
};
/// Returns why the player can't buy the product now. Absent if the player can buy it.
std::optional<Obstacle> ObstacleOf(const StoreDataItem& product);
/// Says what the player has to do to unlock the product.
std::string ExplainLock(const StoreLock& lock);
}
