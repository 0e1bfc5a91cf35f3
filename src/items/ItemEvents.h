// What the player earns and uses up, for quests and whatever else counts it: which thing, and how many.
#pragma once

#include "engine/base/Event.h"
#include "items/ItemId.h"

enum class eCurrency : int;

namespace ItemEvents {

[[clang::no_destroy]] inline constinit Event<const ItemId&, int> OnEarnItem;
[[clang::no_destroy]] inline constinit Event<const ItemId&, int> OnUseItem;
/// By how much the wallet holds more or less of it, and what for.
[[clang::no_destroy]] inline constinit Event<eCurrency, int64_t, const std::string&> OnMoneyMoved;

}
