// What players are told about a loot case: its contents and their probabilities.
#include "items/tables/Gacha.h"

#include "items/kinds/eRarity.h"

#include <algorithm>

// Gathers one entry for each distinct item that the level can get, across all options, in the
// order of ItemInfo::Compare.
std::vector<ItemInfo> Gacha::GetGachaInfo(int playerLevel) const
{
    constexpr size_t hiddenPlaces = 6;
    // Hidden contents are replaced by six identical placeholders before any option is read, so
    // neither the level nor the real number of items shows through.
    if (HideItems) return std::vector<ItemInfo>(hiddenPlaces, ItemInfo(eItemCategory::NONE, 0, 0, 0, 0));
    std::vector<ItemInfo> contents;
    for (const GachaItemOption& option : m_GachaOption)
        for (const GachaItem& item : option.Items()) {
            if (!item.IsFor(playerLevel)) continue;
            ItemInfo info(item);
            // Value only tells currencies apart. Two entries for another item that differ in
            // nothing but Value count as the same, and the first one stays.
            auto isSame = [&](const ItemInfo& other) {
                return info.Item == other.Item && info.Subtype1 == other.Subtype1 && info.Subtype2 == other.Subtype2 &&
                       info.Quantity == other.Quantity &&
                       (info.Item != eItemCategory::CURRENCY || info.Value == other.Value);
            };
            if (std::ranges::none_of(contents, isSame)) contents.push_back(std::move(info));
        }
    // Stable, so entries that Compare ranks as equal keep the order of the table.
    std::ranges::stable_sort(contents,
                             [](const ItemInfo& a, const ItemInfo& b) { return ItemInfo::Compare(a, b) < 0; });
    return contents;
}

// Keeps the table's order and doesn't merge duplicates, unlike GetGachaInfo. The pointers lead to
// the option's own items, so use them at once.
std::vector<const GachaItem*> Gacha::GetGacha3StarCharactersItems(int playerLevel) const
{
    std::vector<const GachaItem*> characters;
    for (const GachaItemOption& option : m_GachaOption)
        for (const GachaItem& item : option.Items())
            if (item.IsFor(playerLevel) && item.m_ItemCategory == eItemCategory::CHARACTERS &&
                item.m_subType2 == static_cast<int>(eRarity::STAR_3))
                characters.push_back(&item);
    return characters;
}

namespace {

// Builds the groups for GetGachaProbabilityInfo, option by option. Groups stand in the order in
// which their first item turned up.
class DropRates
{
public:
    explicit DropRates(int playerLevel) : m_level(playerLevel) {}

    void AddPool(const GachaItemOption& option)
    {
        const std::vector<const GachaItem*> items = option.ItemsFor(m_level);
        // A pool with nothing for this level gets no group, and items.front() below needs at least
        // one item.
        if (items.empty()) return;
        // The whole pool becomes one group under the category of its first item. AddItems counts
        // indices from 0, so -1 is never the index of an option.
        GachaItemInfoGroup group = GroupOf(option, -1, items.front()->m_ItemCategory, -2);
        float sum = 0.0f;
        for (const GachaItem* item : items) sum += static_cast<float>(item->m_Weight);
        for (const GachaItem* item : items) {
            // Weights are shares of the pool: weights 1 and 3 in an option with probability 20
            // give 5 and 15. If all weights are zero, the first item gets the whole probability
            // and the others get 0.
            const float part = sum > 0.0f ? static_cast<float>(item->m_Weight) / sum : item == items.front();
            group.Info.push_back({ItemInfo(*item), part * static_cast<float>(option.m_probablity)});
        }
        std::ranges::stable_sort(group.Info, [](const GachaItemInfo& a, const GachaItemInfo& b) {
            return ItemInfo::Compare(a.Info, b.Info) < 0;
        });
        groups.push_back(std::move(group));
    }

    void AddItems(const GachaItemOption& option, int index)
    {
        for (const GachaItem& item : option.m_GachaItem) {
            if (!item.IsFor(m_level)) continue;
            // Both factors are percentages, hence the division by 100: an option with 25 and an
            // item with 40 give 10.
            GachaItemInfo info{ItemInfo(item), static_cast<float>(option.m_probablity) / 100.0f *
                                                   static_cast<float>(item.m_probability)};
            // The reference is used at once, because GroupFor may add a group and so move the
            // vector's elements. A featured item is pushed again below, so the groups' sums can
            // exceed the loot case's total.
            if (item.m_featured) Featured(option, index, item).Info.push_back(info);
            GroupFor(option, index, item).Info.push_back(info);
        }
    }

    std::vector<GachaItemInfoGroup> groups;

private:
    static GachaItemInfoGroup GroupOf(const GachaItemOption& option, int index, eItemCategory category, int subtype)
    {
        return {.Index = index,
                .Item = category,
                .Subtype = subtype,
                .Priority = option.m_priority,
                .ShowItemProbability = option.m_probabilityShown};
    }
    // For characters this must be the same field that GroupFor compares, or each character would
    // open a new group.
    static int SubtypeOf(const GachaItem& item)
    {
        return item.m_ItemCategory == eItemCategory::CHARACTERS ? item.m_subType2 : item.m_subType1;
    }

    // All options share one featured group. Its index, category and priority come from the first
    // featured item.
    GachaItemInfoGroup& Featured(const GachaItemOption& option, int index, const GachaItem& item)
    {
        auto known = std::ranges::find(groups, true, &GachaItemInfoGroup::Featured);
        if (known != groups.end()) return *known;
        GachaItemInfoGroup& group = groups.emplace_back(GroupOf(option, index, item.m_ItemCategory, SubtypeOf(item)));
        group.Featured = true;
        return group;
    }

    /// Returns the group that lists the item. Characters with equally many stars form a group, and so do all
    /// currencies. Other items are grouped by their option, an entry of the loot case's table.
    GachaItemInfoGroup& GroupFor(const GachaItemOption& option, int index, const GachaItem& item)
    {
        auto fits = [&](const GachaItemInfoGroup& group) {
            if (group.Item != item.m_ItemCategory) return false;
            if (group.Item == eItemCategory::CURRENCY) return true;
            if (group.Featured) return false;
            return group.Item == eItemCategory::CHARACTERS ? group.Subtype == item.m_subType2 : group.Index == index;
        };
        auto known = std::ranges::find_if(groups, fits);
        if (known != groups.end()) return *known;
        // Priority and ShowItemProbability come from the option that opens the group. Options that
        // add to it later don't change them.
        return groups.emplace_back(GroupOf(option, index, item.m_ItemCategory, SubtypeOf(item)));
    }

    int m_level;
};

}

std::vector<GachaItemInfoGroup> Gacha::GetGachaProbabilityInfo(int playerLevel) const
{
    DropRates rates(playerLevel);
    for (size_t i = 0; i < m_GachaOption.size(); ++i) {
        const GachaItemOption& option = m_GachaOption[i];
        if (option.m_eGachaItemOptionType == eGachaItemOptionType::OPTION_POOL)
            rates.AddPool(option);
        else
            rates.AddItems(option, static_cast<int>(i));
    }
    // Summed only now, since later options can still add items to a group.
    for (GachaItemInfoGroup& group : rates.groups)
        for (const GachaItemInfo& told : group.Info) group.Probability += told.Probability;
    return rates.groups;
}
