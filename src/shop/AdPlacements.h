// What the store also gives for watching a video, and under which name the videos for it are known.
#pragma once

#include <string>

class StoreDataItem;

namespace AdPlacements {

/// Empty where it isn't to be had that way.
std::string Of(const StoreDataItem& product);
/// There is a video for it now, and it is worth something.
bool IsAvailable(const StoreDataItem& product);

}
