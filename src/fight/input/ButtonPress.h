// Moved to fight/kinds.
#pragma once

#include "fight/kinds/ButtonPress.h"
