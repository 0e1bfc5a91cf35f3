// Moved to fight/flow.
#pragma once

#include "fight/flow/QTEInfo.h"
