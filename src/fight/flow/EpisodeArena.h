// Where an episode is fought.
#pragma once

#include "core/helpers/eScene.h"

class EpisodeData;

namespace EpisodeArena {

/// A cage's depends on who fights in it.
eScene Of(const EpisodeData& episode);

}
