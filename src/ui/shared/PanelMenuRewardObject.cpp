/*
 * Shows a reward on an item tile and, once claimed, marks and dims it.
 */
#include "ui/shared/PanelMenuRewardObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuRewardObject);

void PanelMenuRewardObject::Describe(Fields& f) { MEMBERS(f, objClaimed, objItem); }

void PanelMenuRewardObject::EnableReward(const ItemInfo& info, bool claimed)
{
    objItem->EnableItem(info, false);
    // Has to follow EnableItem, which writes the line with the player's bonuses again.
    if (claimed) objItem->ShowWithoutBonus();
    ToggleClaimed(claimed, false);
    Object().SetActive(true);
}

void PanelMenuRewardObject::ToggleClaimed(bool claimed, bool inactive)
{
    objClaimed->SetActive(claimed);
    // A claimed reward is dimmed whatever `inactive` says.
    objItem->SetInactive(claimed || inactive);
}

void PanelMenuRewardObject::DisableReward() { Object().SetActive(false); }
