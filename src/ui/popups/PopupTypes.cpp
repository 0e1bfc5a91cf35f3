/*
 * Makes the popups and the parts they are filled with known to ComponentTypes.
 */
#include "ui/popups/PopupTypes.h"

#include "engine/scene/ComponentTypes.h"

// Declarations are enough, since the classes only serve as template arguments below. A new popup
// needs its declaration here and its name in a RegisterListed call.
class PanelPopUpTitleSystem;
class PanelPopUpTitleSystemObject;
class PanelPopupLogin;
class PanelPopupPlayerProfile;
class PanelPopupProfileIconSelect;
class PanelPopupProfileIconSelectObject;
class PanelPopupRoster;
class PanelPopupRosterObject;

void RegisterPopupTypes()
{
    ComponentTypes::RegisterListed<PanelPopupRoster, PanelPopupRosterObject>();
    ComponentTypes::RegisterListed<PanelPopupLogin, PanelPopupPlayerProfile, PanelPopupProfileIconSelect,
                                   PanelPopupProfileIconSelectObject, PanelPopUpTitleSystem,
                                   PanelPopUpTitleSystemObject>();
}
