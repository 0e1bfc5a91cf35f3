// Moved to ui/shared/cards.
#pragma once

#include "ui/shared/cards/PanelMenuSquadObject.h"
