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
/// Gives the product as a reward. Its amount is `worth`, the value of the advert placement.
void Give(const StoreDataItem& product, float worth);

}
