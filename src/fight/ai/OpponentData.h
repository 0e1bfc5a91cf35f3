// Moved to fight/episodes.
#pragma once

#include "fight/episodes/OpponentData.h"
