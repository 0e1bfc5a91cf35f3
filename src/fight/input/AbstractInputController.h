// Moved to fight/hands.
#pragma once

#include "fight/hands/AbstractInputController.h"
