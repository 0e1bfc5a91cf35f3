#include "items/OwnedItem.h"

void OwnedItem::SetQuantity(int quantity)
{
    bool isLess = quantity < _quantity;
    const Changed& event = isLess ? OnItemDebitEvent : OnItemCreditEvent;
    if (event.Any()) event(Info(), quantity, isLess ? _quantity - quantity : quantity - _quantity);
    _quantity = quantity;
}

void OwnedItem::ClearItem()
{
    m_Name.clear();
    m_ItemID.clear();
    m_Timer = {};
}
