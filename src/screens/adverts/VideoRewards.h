// Rewards for watching a video.
#pragma once

#include "items/RewardItem.h"

#include <vector>

class StoreDataItem;

namespace VideoRewards {

/// Gives the player the rewards, and shows them.
void Give(const std::vector<RewardItem>& rewards);
/// Gives and shows one reward, and reports it.
void Give(const RewardItem& reward);
/// Gives a product. Its amount is the value of the advert placement, `worth`.
void Give(const StoreDataItem& product, float worth);

}
