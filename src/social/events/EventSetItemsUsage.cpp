/*
 * Counts down how many items a member may still use, by a total and by limits for single kinds. A
 * negative limit means no limit and 0 means used up, so the two must be kept apart. The static
 * Load returns the limits with counting switched off; Use lowers them only while bActive is set,
 * which the saved text doesn't contain.
 */
#include "social/events/EventSetItemsUsage.h"

#include "core/data/PackedText.h"
#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "items/ItemInfo.h"

#include <algorithm>

bool ItemUsage::IsForSameItem(const ItemInfo& item) const
{
    return item.Item == Item && item.Subtype1 == Subtype1 && item.Subtype2 == Subtype2;
}

EventSetItemsUsage EventSetItemsUsage::Load()
{
    EventSetItemsUsage usage;
    (void)iCDNEngineJSON().GetObject("Alliance/AllianceEventSetItemsUsageLimit.txt", usage);
    usage.bActive = false;
    return usage;
}

int EventSetItemsUsage::UsesLeft(const ItemInfo& item) const
{
    constexpr int any = std::numeric_limits<int>::max();
    const auto own = std::ranges::find_if(items, [&](const ItemUsage& each) { return each.IsForSameItem(item); });
    const int ofKind = own == items.end() || own->Limit < 0 ? any : own->Limit;
    // The stricter limit wins: a total of 3 and a limit of 6 for the kind give 3.
    return std::min(limit < 0 ? any : limit, ofKind);
}

bool EventSetItemsUsage::Use(const ItemInfo& item, int amount)
{
    if (!bActive || limit <= 0) return false;
    const auto own = std::ranges::find_if(items, [&](const ItemUsage& each) { return each.IsForSameItem(item); });
    // Without the test for > 0, std::max would turn -1, no limit, into 0, used up.
    if (own != items.end() && own->Limit > 0) own->Limit = std::max(0, own->Limit - amount);
    limit = std::max(0, limit - amount);
    return true;
}

// --- The saved text, for example "3;6.2.-1.1;"

void ItemUsage::Pack(PackedText& f)
{
    f(Item, {});
    f(Subtype1, 0);
    f(Subtype2, 0);
    f(Limit, 0);
}

std::string ItemUsage::Pack() const { return PackedText::Write(".", *this); }
void ItemUsage::Load(const std::string& text) { PackedText::Read(text, ".", *this); }

std::string EventSetItemsUsage::Pack() const { return std::to_string(limit) + ";" + PackedText::List(";", items); }

void EventSetItemsUsage::Load(const std::string& text)
{
    constexpr size_t fields = 4;
    if (text.empty()) return;
    const std::vector<std::string> parts = Text::Split(text, ";");
    // A total that can't be read becomes 0, which counts as a limit that is reached.
    limit = Text::ToInt(parts[0]).value_or(0);
    items.clear();
    // In "3;6.2.-1.1;" the total is 3 and one entry follows; the empty piece after the last ";"
    // has too few fields and is dropped.
    for (size_t i = 1; i < parts.size(); ++i)
        if (Text::Split(parts[i], ".").size() >= fields) items.emplace_back().Load(parts[i]);
}

void ItemUsage::Describe(Fields& f) { MEMBERS(f, Item, Subtype1, Subtype2, Limit); }
void EventSetItemsUsage::Describe(Fields& f) { MEMBERS(f, bActive, limit, items); }
