#include "ui/framework/MenuScreens.h"

class ControllerSettingsTab;
class PanelMenuSettingMultipleToggleObject;
class PanelMenuSettings;
class PanelMenuSettingsToggleObject;

void SettingsScreens()
{
    ComponentTypes::RegisterListed<ControllerSettingsTab, PanelMenuSettingMultipleToggleObject,
                                   PanelMenuSettingsToggleObject>();
    MenuScreens::List<PanelMenuSettings>({.state = UIManager::MenuState::SETTINGS, .isReturnedTo = false});
}
