/*
 * Registers the components of the results screens with the engine, and has LiveFigure visit its
 * pages only after its own type is registered.
 */
#include "engine/scene/ComponentTypes.h"
#include "fight/hud/results/ExperienceBar.h"
#include "fight/hud/results/PanelGameResults.h"
#include "fight/hud/results/PanelGameResultsOld.h"
#include "fight/hud/results/WinnerBar.h"
#include "fight/presentation/LiveFigure.h"

void ResultsScreens()
{
    ComponentTypes::Register<PanelGameResults, PanelGameResultsOld, ExperienceBar, WinnerBar>();
    ComponentTypes::RegisterListed<LiveFigure>();
    LiveFigure::VisitPages();
}
