// A stack of one item: a material, a kit, a boost or a title. It is in the inventory or in the stash.
#pragma once

#include "items/ItemId.h"
#include "items/OwnedItem.h"

#include <memory>

struct StackKind;

class OwnedStack : public OwnedItem
{
public:
    explicit OwnedStack(const ItemId& id, int quantity = 0) : OwnedItem(id.category), m_id(id)
    {
        if (quantity > 0) SetQuantity(quantity);
    }

    std::optional<ItemInfo> Info() const override;
    /// Returns the description of the whole stack.
    ItemInfo InfoOfAll() const;

    /// Writes the stack as text. If the layout has no quantity, writes a single item.
    std::string Pack(std::string_view layout) const;
    /// Reads a stack. Null if the text doesn't tell which item it was. Sets `isSound` to false if any part of the text
    /// is damaged, even if the stack could be read.
    static std::shared_ptr<OwnedStack> Read(const StackKind& kind, std::string_view text, bool& isSound);

    const ItemId m_id;
    /// For titles and icons, when the player got them; for a running boost, its end; for rerolls (exchanges of a loot
    /// case's prizes), the end of the season pass that gave them. -1: the stack has no such time.
    int64_t m_TimeStamp = -1;
};
