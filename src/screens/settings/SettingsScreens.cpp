#include "ui/framework/MenuScreens.h"

class ControllerSettingsRow;
class ControllerSettingsTab;
class PanelMenuSettingMultipleToggleObject;
class PanelMenuSettings;
class PanelMenuSettingsToggleObject;

void SettingsScreens()
{
    ComponentTypes::RegisterListed<ControllerSettingsRow, ControllerSettingsTab, PanelMenuSettingMultipleToggleObject,
                                   PanelMenuSettingsToggleObject>();
    MenuScreens::List<PanelMenuSettings>({.state = UIManager::MenuState::SETTINGS, .isReturnedTo = false});
}
