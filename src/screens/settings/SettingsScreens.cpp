/*
 * Registers the settings' components by type, and their popups and main screen together with how
 * each is opened or shown.
 */
#include "screens/MadeUpPlayer.h"
#include "screens/settings/PanelMenuAICheat.h"
#include "screens/settings/PanelPopupCredits.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

// Declarations are enough, since the types are only named as template arguments here and their
// headers needn't be included.
class ControllerSettingsTab;
class DeveloperToolObject;
class DeveloperTools;
class PanelAboutHandler;
class PanelMenuSettingMultipleToggleObject;
class PanelMenuSettings;
class PanelMenuSettingsToggleObject;
class RollTableCredit;
class SettingSwitchObject;

void SettingsScreens()
{
    ComponentTypes::RegisterListed<ControllerSettingsTab, DeveloperToolObject, DeveloperTools, PanelAboutHandler,
                                   PanelMenuSettingMultipleToggleObject, PanelMenuSettingsToggleObject, RollTableCredit,
                                   SettingSwitchObject>();
    // The opener runs MadeUpPlayer before the popup opens, unlike that of the credits.
    Popups::List<PanelMenuAICheat>([] {
        MadeUpPlayer();
        Popups::Open<PanelMenuAICheat>();
    });
    Popups::List<PanelPopupCredits>([] { Popups::Open<PanelPopupCredits>(); });
    MenuScreens::List<PanelMenuSettings>(
        {.state = UIManager::MenuState::SETTINGS, .isPlace = false, .freeBelowBar = 0.0f});
}
