#include "engine/scene/ComponentTypes.h"
#include "fight/hud/results/ExperienceBar.h"
#include "fight/hud/results/PanelGameResults.h"
#include "fight/hud/results/PanelGameResultsOld.h"
#include "fight/hud/results/WinnerBar.h"

void ResultsScreens() { ComponentTypes::Register<PanelGameResults, PanelGameResultsOld, ExperienceBar, WinnerBar>(); }
