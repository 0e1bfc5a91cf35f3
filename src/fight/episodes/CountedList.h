// How episodes pack lists: first the number of items, then the items.
#pragma once

#include "core/data/PackedText.h"

/// Writes or reads a list: first its length, then each item with `packItem`. Reading replaces the whole list.
template <class Item, class PackItem> void PackCounted(PackedText& f, std::vector<Item>& items, PackItem packItem)
{
    int count = static_cast<int>(items.size());
    f(count, 0);
    if (f.IsReading()) {
        items.clear();
        for (int i = 0; i < count && f.HasMore(); ++i) packItem(items.emplace_back());
    } else {
        for (Item& item : items) packItem(item);
    }
}

/// Packs each item as one field.
template <class Item> void PackCounted(PackedText& f, std::vector<Item>& items)
{
    PackCounted(f, items, [&f](Item& item) {
        f.Part([&] { return item.Pack(); }, [&](const std::string& text) { item.Load(text); });
    });
}
