// Moved to fight/hands.
#pragma once

#include "fight/hands/InputController.h"
