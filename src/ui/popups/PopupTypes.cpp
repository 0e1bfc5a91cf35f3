#include "ui/popups/PopupTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "ui/popups/PanelPopupRoster.h"
#include "ui/popups/PanelPopupRosterObject.h"

void RegisterPopupTypes()
{
    ComponentTypes::Register<PanelPopupRoster>();
    ComponentTypes::Register<PanelPopupRosterObject>();
}
