#include "ui/framework/MenuScreens.h"

class PanelMenuMultiplayerModeObject;
class PanelMenuVersus;
class PanelMenuVersusMatch;
class PanelMenuVersusMatchObject;
class PanelMenuVersusModeObject;
class PanelMenuVersusProgress;
class PanelMenuVersusStatObject;

void VersusScreens()
{
    ComponentTypes::RegisterListed<PanelMenuMultiplayerModeObject, PanelMenuVersusMatch, PanelMenuVersusMatchObject,
                                   PanelMenuVersusModeObject, PanelMenuVersusProgress, PanelMenuVersusStatObject>();
    MenuScreens::List<PanelMenuVersus>({.state = UIManager::MenuState::VERSUS});
    MenuScreens::List<PanelMenuVersus>({.state = UIManager::MenuState::VEXHOLD, .comesLater = true});
}
