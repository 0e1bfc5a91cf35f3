/*
 * Registers the components of the drill screens in one call. The classes are only declared here,
 * so a new screen needs its name in both lists but no header.
 */
#include "engine/scene/ComponentTypes.h"

class PanelMenuObjectivesTraining;
class PanelMenuObjectivesTrainingScenarioObject;
class PanelTrainingEndScreen;
class PanelTrainingUIOverlay;
class PanelTutorialProgress_Practice;
class TrainingFightUIRoot;

void DrillScreens()
{
    ComponentTypes::RegisterListed<PanelMenuObjectivesTraining, PanelMenuObjectivesTrainingScenarioObject,
                                   PanelTrainingEndScreen, PanelTrainingUIOverlay, PanelTutorialProgress_Practice,
                                   TrainingFightUIRoot>();
}
