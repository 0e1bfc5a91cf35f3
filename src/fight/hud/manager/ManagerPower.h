// Moved to fight/teams.
#pragma once

#include "fight/teams/ManagerPower.h"
