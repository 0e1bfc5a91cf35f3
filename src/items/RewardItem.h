// One item that a reward may give.
#pragma once

#include "items/ItemBase.h"

class Fields;
class PackedText;
struct QV_Item;

class RewardItem : public ItemBase
{
public:
    RewardItem() = default;
    RewardItem(eItemCategory category, int subType1, int subType2, int quantity, float probability = 1.0f);
    /// Converts an item that the backend lists as owned by the player. The category is NONE if the name isn't known.
    explicit RewardItem(const QV_Item& item);
    /// Reads an item from the text by which modes store it in their saves.
    explicit RewardItem(const std::string& packed) { Load(packed); }

    /// Whether both are the same item; the quantity may differ.
    bool IsSame(const RewardItem& other) const;
    bool IsAlwaysGiven() const { return m_probability == 1.0f; }

    std::string Pack() const;
    void Load(const std::string& packed);
    void Pack(PackedText& f);
    void Describe(Fields& f);

    int m_subType1 = 0; // identifies the item within its category, like m_subType2
    int m_subType2 = 0;
    int m_quantity = 0;
    float m_probability = 1.0f; // probability that the item is given; exactly 1: always
    int XpLevelRequired = 0;    // lowest level at which players can get the item from a pool
    float m_Weight = 0.0f;      // the item's weight in a draw from a pool
    // name of the group of rewards to which the item belongs; an event gives the items of one such group
    std::string m_group = "-1";
    std::string m_override_id; // id of the item that is given instead of this one
};
