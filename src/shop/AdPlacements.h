// Which products of the store players can also get for watching a video, and the placement names under which those
// videos are known.
#pragma once

#include <string>

class StoreDataItem;

namespace AdPlacements {

/// Returns the placement name of the product's video; empty if the product can't be got for a video.
std::string PlacementOf(const StoreDataItem& product);
/// Whether a video for the product is ready now, and its reward is worth something.
bool IsAvailable(const StoreDataItem& product);

}
