// Moved to roster/kinds.
#pragma once

#include "roster/kinds/eCharacterAbility.h"
