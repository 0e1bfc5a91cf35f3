// What the player earns and uses up, for quests and whatever else counts it: which thing, and how many.
#pragma once

#include "engine/base/Event.h"
#include "items/ItemId.h"

namespace ItemEvents {

[[clang::no_destroy]] inline constinit Event<const ItemId&, int> OnEarnItem;
[[clang::no_destroy]] inline constinit Event<const ItemId&, int> OnUseItem;

}
