/*
 * Sets a catalogue record's key from the category given at construction and the subtypes.
 */
#include "items/StoreItem.h"

#include "engine/base/Fields.h"
#include "items/ItemNames.h"

void StoreItem::InitItem(int subtype1, int subtype2)
{
    m_ItemKey = Utility::GetItemKey(m_ItemCategory, subtype1, subtype2);
}

void StoreItem::Describe(Fields& f) { MEMBERS(f, m_ItemCategory, m_SellingCost); }
