// Moved to fight/tables.
#pragma once

#include "fight/tables/DeterminismRootMotionTable.h"
