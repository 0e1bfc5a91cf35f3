// What the price list says of a product besides its prices: three texts of fields that take the place of the
// catalogue's.
#pragma once

class PricingItem;
class StoreDataItem;

namespace StoreExtras {

/// False where something in them makes no sense.
bool Apply(StoreDataItem& product, const PricingItem& entry);

}
