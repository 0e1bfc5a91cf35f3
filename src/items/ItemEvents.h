// Events for what the player earns and uses up: which item, and how many. Quests and other systems count them.
#pragma once

#include "engine/base/Event.h"
#include "items/ItemId.h"

enum class eCurrency : int;

namespace ItemEvents {

[[clang::no_destroy]] inline constinit Event<const ItemId&, int> OnEarnItem;
[[clang::no_destroy]] inline constinit Event<const ItemId&, int> OnUseItem;
/// Raised with the currency, by how much its amount in the wallet has changed, and the reason.
[[clang::no_destroy]] inline constinit Event<eCurrency, int64_t, const std::string&> OnMoneyMoved;

}
