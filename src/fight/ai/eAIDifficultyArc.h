// Moved to fight/kinds.
#pragma once

#include "fight/kinds/eAIDifficultyArc.h"
