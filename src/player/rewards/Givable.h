// Whether there is such a thing: what the tables don't know can be neither sold nor given.
#pragma once

struct ItemId;

[[nodiscard]] bool IsGivable(const ItemId& item);
