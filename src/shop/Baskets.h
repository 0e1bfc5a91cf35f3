// Products that the home screen offers together, while each of them can still be bought. The basket only opens when the
// player taps it, since many other things appear on the home screen by themselves.
//
//     if (const BasketItem* basket = Baskets::Active()) ShowAll(Baskets::GetBasketItemsList(*basket));
#pragma once

#include <vector>

class BasketItem;
class StoreDataItem;

namespace Baskets {

/// The basket that the remote variable "ACTIVE_BASKET_OFFER" names. Null if there is none, or if one of its products is
/// sold out.
const BasketItem* Active();
/// Returns the basket's products that the store has.
std::vector<const StoreDataItem*> GetBasketItemsList(const BasketItem& basket);
/// Whether the player can still buy every product of the basket. Products without a purchase limit can't be in a
/// basket.
bool IsBasketAllItemValid(const BasketItem& basket);

}
