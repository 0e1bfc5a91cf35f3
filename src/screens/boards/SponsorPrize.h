// A prize that a sponsor gives outside the game, which only shows its picture and description.
#pragma once

#include <string>

class Picture;
class RewardItem;

namespace SponsorPrize {

/// Shows the picture, and returns the description. Without either if the tables don't describe the prize.
std::string Show(Picture& picture, const RewardItem* prize);

}
