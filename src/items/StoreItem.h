// The base of all records in the catalogue of items: the item's key in the price list, and the price at which players
// can sell the item.
#pragma once

#include "items/ItemBase.h"
#include "items/kinds/eCurrency.h"

class Fields;

class StoreItem : public ItemBase
{
public:
    int m_SellingCost = 10;

    void Describe(Fields& f);

protected:
    explicit StoreItem(eItemCategory category) : ItemBase(category) {}
    /// Creates the item's key from the category and the names of the subtypes: "char_rankup_material.tier_2.brawler".
    void InitItem(int subtype1, int subtype2 = 0);
};
