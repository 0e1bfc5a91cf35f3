#include "ui/framework/MenuScreens.h"

class PanelMenuMultiplayerModeObject;
class PanelMenuVersus;
class PanelMenuVersusModeObject;

void VersusScreens()
{
    ComponentTypes::RegisterListed<PanelMenuMultiplayerModeObject, PanelMenuVersusModeObject>();
    MenuScreens::List<PanelMenuVersus>({.state = UIManager::MenuState::VERSUS});
    MenuScreens::List<PanelMenuVersus>({.state = UIManager::MenuState::VEXHOLD, .comesLater = true});
}
