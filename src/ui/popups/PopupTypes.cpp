#include "ui/popups/PopupTypes.h"

#include "engine/scene/ComponentTypes.h"

class PanelPopupRoster;
class PanelPopupRosterObject;

void RegisterPopupTypes() { ComponentTypes::RegisterListed<PanelPopupRoster, PanelPopupRosterObject>(); }
