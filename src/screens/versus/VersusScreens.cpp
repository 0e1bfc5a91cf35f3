#include "ui/framework/MenuScreens.h"

class PanelMenuMultiplayerModeObject;
class PanelMenuVersus;
class PanelMenuVersusEventObject;
class PanelMenuVersusMatch;
class PanelMenuVersusMatchObject;
class PanelMenuVersusModeObject;
class PanelMenuVersusProgress;
class PanelMenuVersusStatObject;

void VersusScreens()
{
    ComponentTypes::RegisterListed<PanelMenuMultiplayerModeObject, PanelMenuVersusEventObject, PanelMenuVersusMatch,
                                   PanelMenuVersusMatchObject, PanelMenuVersusModeObject, PanelMenuVersusProgress,
                                   PanelMenuVersusStatObject>();
    MenuScreens::List<PanelMenuVersus>({.state = UIManager::MenuState::VERSUS});
    MenuScreens::List<PanelMenuVersus>({.state = UIManager::MenuState::VEXHOLD, .comesLater = true});
}
