// So many of some thing that the player owns: the base of all kinds of them. The inventory that made it owns it.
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

    using Changed = Event<const std::optional<ItemInfo>&, int, int>; // the item, its new quantity, by how many
    [[clang::no_destroy]] static inline constinit Changed OnItemDebitEvent, OnItemCreditEvent;

    int GetQuantity() const { return _quantity; }
    /// Tells it first, so that a listener still finds the old one.
    void SetQuantity(int quantity);

    /// One of it, as rewards and popups show it. Nothing for kinds that aren't announced.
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
