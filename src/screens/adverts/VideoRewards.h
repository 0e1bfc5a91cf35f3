// What a player has earned by a video.
#pragma once

#include "items/RewardItem.h"

#include <vector>

class StoreDataItem;

namespace VideoRewards {

/// It is his, and he sees what it is.
void Give(const std::vector<RewardItem>& rewards);
/// The same, and whoever makes the game hears of it.
void Give(const RewardItem& reward);
/// Of that product, as many pieces as its place among the adverts is worth.
void Give(const StoreDataItem& product, float worth);

}
