#include "screens/calendars/PanelDailyRewardTab.h"

#include "engine/scene/ListedComponent.h"
#include "screens/calendars/PanelPopupDailyRewards.h"

LISTED_COMPONENT(PanelDailyRewardTab);

void PanelDailyRewardTab::OnButton_Select() { Object().GetInParents<PanelPopupDailyRewards>()->OnTabPressed(*this); }
