#include "screens/MadeUpPlayer.h"
#include "screens/settings/PanelMenuAICheat.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class ControllerSettingsTab;
class DeveloperToolObject;
class DeveloperTools;
class PanelAboutHandler;
class PanelMenuSettingMultipleToggleObject;
class PanelMenuSettings;
class PanelMenuSettingsToggleObject;

void SettingsScreens()
{
    ComponentTypes::RegisterListed<ControllerSettingsTab, DeveloperToolObject, DeveloperTools, PanelAboutHandler,
                                   PanelMenuSettingMultipleToggleObject, PanelMenuSettingsToggleObject>();
    Popups::List<PanelMenuAICheat>([] {
        MadeUpPlayer();
        Popups::Open<PanelMenuAICheat>();
    });
    MenuScreens::List<PanelMenuSettings>({.state = UIManager::MenuState::SETTINGS, .isPlace = false});
}
