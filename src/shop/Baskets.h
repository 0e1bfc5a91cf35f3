// Products that the home screen offers together, while each of them can still be bought. They open when he asks for
// them: much else greets him there.
//
//     if (const BasketItem* basket = Baskets::Active()) ShowAll(Baskets::GetBasketItemsList(*basket));
#pragma once

#include <vector>

class BasketItem;
class StoreDataItem;

namespace Baskets {

/// The basket that the remote variable "ACTIVE_BASKET_OFFER" names. Null without one, and once something in it is sold
/// out.
const BasketItem* Active();
/// The basket's products that the store has. Each ends when its own offer does.
std::vector<const StoreDataItem*> GetBasketItemsList(const BasketItem& basket);
/// Only what may be bought so often can be sold out; anything else has no place in a basket.
bool IsBasketAllItemValid(const BasketItem& basket);

}
