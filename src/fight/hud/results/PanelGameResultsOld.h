// The results of a match that can't be seen again.
#pragma once

#include "fight/hud/results/ResultsScreen.h"

class PanelGameResultsOld : public ResultsScreen
{};
