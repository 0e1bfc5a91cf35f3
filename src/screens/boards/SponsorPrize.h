// A prize that a sponsor gives outside the game, which only shows its picture and description.
#pragma once

#include <string>

class Picture;
class RewardItem;

namespace SponsorPrize {

/// Shows the prize's picture, and returns its description. If the tables don't describe the prize, there is no picture,
/// and the description is empty.
std::string Show(Picture& picture, const RewardItem* prize);

}
