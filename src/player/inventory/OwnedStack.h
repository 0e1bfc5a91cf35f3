// So many of one thing: a material, a kit, a boost, a title. The inventory or the stash holds it.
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
    /// What it says of the whole stack.
    ItemInfo InfoOfAll() const;

    /// Of one that has no quantity in its text, one of them.
    std::string Pack(std::string_view layout) const;
    /// Null where it can't be told what it was.
    static std::shared_ptr<OwnedStack> Read(const StackKind& kind, std::string_view text, bool& isSound);

    const ItemId m_id;
    /// When he got a title or an icon; when a boost in use ends, or the pass that a reroll belongs to. -1: never.
    int64_t m_TimeStamp = -1;
};
