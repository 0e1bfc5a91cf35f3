// What the price list says about a product besides its prices: three texts with fields that override those of the
// catalogue.
#pragma once

class PricingItem;
class StoreDataItem;

namespace StoreExtras {

/// False if one of the texts is invalid.
bool Apply(StoreDataItem& product, const PricingItem& entry);

}
