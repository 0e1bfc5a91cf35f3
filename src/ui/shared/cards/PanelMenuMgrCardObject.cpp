/*
 * Sizes the card's info plate, 68 high for tags and 84 otherwise, before the shared refresh.
 */
#include "ui/shared/cards/PanelMenuMgrCardObject.h"

#include "engine/scene/ListedComponent.h"

LISTED_COMPONENT(PanelMenuMgrCardObject);

void PanelMenuMgrCardObject::RefreshSquad(const TeamManager* data)
{
    if (data) FitPlate(GetInfoHeight(IsTag()));
    PanelMenuMgrObject::RefreshSquad(data);
}
