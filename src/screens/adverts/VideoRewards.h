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
/// Gives the player `worth` pieces of the product's item. A server sets this number for each place where videos are
/// offered.
void Give(const StoreDataItem& product, float worth);

}
