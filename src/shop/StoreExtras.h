// What the price list says about a product besides its prices: three texts with fields that override those of the
// catalogue.
#pragma once

class PricingItem;
class StoreDataItem;

namespace StoreExtras {

/// Changes the product as the price list's texts say. Returns false if one of them is invalid.
bool Apply(StoreDataItem& product, const PricingItem& entry);

}
