// What a player has earned by a video.
#pragma once

#include "items/RewardItem.h"

#include <vector>

class StoreDataItem;

namespace VideoRewards {

/// Gives the player the rewards, and shows them to him.
void Give(const std::vector<RewardItem>& rewards);
/// Gives and shows one reward, and reports it.
void Give(const RewardItem& reward);
/// Of that product, as many pieces as its place among the adverts is worth.
void Give(const StoreDataItem& product, float worth);

}
