/*
 * Registers the popups and their row objects in one call; declarations of the classes are enough
 * for it, so their headers aren't needed here.
 */
#include "screens/popups/PopupTypes.h"

#include "engine/scene/ComponentTypes.h"

class PanelPopUpTitleSystem;
class PanelPopUpTitleSystemObject;
class PanelPopupLogin;
class PanelPopupPlayerProfile;
class PanelPopupProfileIconSelect;
class PanelPopupProfileIconSelectObject;

void RegisterPopupTypes()
{
    ComponentTypes::RegisterListed<PanelPopupLogin, PanelPopupPlayerProfile, PanelPopupProfileIconSelect,
                                   PanelPopupProfileIconSelectObject, PanelPopUpTitleSystem,
                                   PanelPopUpTitleSystemObject>();
}
