// Whether an item exists in the tables; otherwise it can be neither sold nor given.
#pragma once

struct ItemId;

[[nodiscard]] bool IsGivable(const ItemId& item);
