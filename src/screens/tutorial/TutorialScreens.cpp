#include "engine/scene/ComponentTypes.h"

class PanelTutorial;
class PanelTutorialProgress;
class TutorialChain;

void TutorialScreens() { ComponentTypes::RegisterListed<PanelTutorial, PanelTutorialProgress, TutorialChain>(); }
