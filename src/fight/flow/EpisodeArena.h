// The arena in which an episode takes place.
#pragma once

#include "core/helpers/eScene.h"

class EpisodeData;

namespace EpisodeArena {

/// The arena of an episode. That of a cage match depends on the fighters.
eScene Of(const EpisodeData& episode);

}
