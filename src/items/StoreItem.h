// The start of every record in a catalogue: its key in the price list, and the price at which players can sell it.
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
