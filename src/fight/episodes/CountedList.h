// How episodes pack lists: their number, and a field for each.
#pragma once

#include "core/data/PackedText.h"

/// Takes the place of all that the list had.
template <class Item> void PackCounted(PackedText& f, std::vector<Item>& items)
{
    int count = static_cast<int>(items.size());
    f(count, 0);
    if (f.IsReading()) {
        items.clear();
        for (int i = 0; i < count && f.HasMore(); ++i)
            f.Part([] { return std::string(); }, [&](const std::string& text) { items.emplace_back().Load(text); });
    } else {
        for (const Item& item : items) f.Part([&] { return item.Pack(); }, [](const std::string&) {});
    }
}
