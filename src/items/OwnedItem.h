// An item that the player owns, and how many of it: the base of all kinds of owned items. It belongs to the inventory
// that created it.
#pragma once

#include "engine/base/Event.h"
#include "items/ItemInfo.h"
#include "items/QVAsyncTimer.h"

#include <optional>
#include <string>

class OwnedItem
{
public:
    explicit OwnedItem(eItemCategory category) : m_eCategory(category) {}
    virtual ~OwnedItem() = default;

    /// Raised with the item, its new quantity, and the change of the quantity.
    using Changed = Event<const std::optional<ItemInfo>&, int, int>;
    [[clang::no_destroy]] static inline constinit Changed OnItemDebitEvent, OnItemCreditEvent;

    int GetQuantity() const { return _quantity; }
    /// Sets the quantity. The event is raised before the change, so that listeners can still read the old quantity.
    void SetQuantity(int quantity);

    /// A single piece of this item, as rewards and popups show it. Absent for kinds that aren't announced to the
    /// player.
    virtual std::optional<ItemInfo> Info() const { return {}; }
    virtual void ClearItem();

    eItemCategory m_eCategory;
    std::string m_ItemID;
    std::string m_Name;
    QVAsyncTimer m_Timer;

protected:
    OwnedItem(const OwnedItem&) = default;
    OwnedItem& operator=(const OwnedItem&) = default;

private:
    int _quantity = 0;
};
