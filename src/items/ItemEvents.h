// What the player earns and uses up, for quests and whatever else counts it: which thing, and how many.
#pragma once

#include "engine/base/Event.h"
#include "items/ItemId.h"

namespace ItemEvents {

inline auto& OnEarnItem = *new Event<const ItemId&, int>;
inline auto& OnUseItem = *new Event<const ItemId&, int>;

}
