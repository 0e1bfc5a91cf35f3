// Rewards may be more than the player can hold: he is asked before he gives some of it up.
//
//     CurrencyLimits::Ask(rewards, Bind(this, [this] { Claim(); }));
#pragma once

#include "items/RewardItem.h"

#include <functional>

namespace CurrencyLimits {

/// Goes on at once where there is room for all; otherwise when he has agreed to each loss. Nothing where he hasn't.
void Ask(const std::vector<RewardItem>& rewards, std::function<void()> then);

}
