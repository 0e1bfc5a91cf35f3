// The results of a match without replays.
#pragma once

#include "fight/hud/results/ResultsScreen.h"

class PanelGameResultsOld : public ResultsScreen
{};
