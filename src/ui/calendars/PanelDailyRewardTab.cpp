/*
 * Passes a click on the tab up to the PanelPopupDailyRewards that contains it.
 */
#include "ui/calendars/PanelDailyRewardTab.h"

#include "engine/scene/ListedComponent.h"
#include "ui/calendars/PanelPopupDailyRewards.h"

LISTED_COMPONENT(PanelDailyRewardTab);

void PanelDailyRewardTab::OnButton_Select() { Object().GetInParents<PanelPopupDailyRewards>()->OnTabPressed(*this); }
