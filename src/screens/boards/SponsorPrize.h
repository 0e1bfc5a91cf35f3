// A prize that a sponsor gives and the game only shows: its picture, and what it is.
#pragma once

#include <string>

class Picture;
class RewardItem;

namespace SponsorPrize {

/// The words; empty, and without a picture, for what the tables don't describe.
std::string Show(Picture& picture, const RewardItem* prize);

}
