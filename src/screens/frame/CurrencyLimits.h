// Rewards may be more than the player can hold: the player is asked before any of it is given up.
//
//     CurrencyLimits::WarnOfLimits(rewards, Bind(this, [this] { Claim(); }));
#pragma once

#include "items/RewardItem.h"

#include <functional>

namespace CurrencyLimits {

/// Calls `then` at once if there is room for everything; otherwise when the player has agreed to each loss. If the
/// player refuses one, `then` is never called.
void WarnOfLimits(const std::vector<RewardItem>& rewards, std::function<void()> then);
}
