#include "player/PlayerData.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "screens/calendars/PanelPopupDailyRewardsClaim.h"
#include "ui/framework/Popups.h"

class PanelDailyRewardTab;
class PanelMenuDailyRewardObject;
class PanelPopupDailyRewardsClaimObject;

void CalendarScreens()
{
    ComponentTypes::RegisterListed<PanelDailyRewardTab, PanelMenuDailyRewardObject,
                                   PanelPopupDailyRewardsClaimObject>();
    Popups::List<PanelPopupDailyRewards>([] { Popups::Open<PanelPopupDailyRewards>(); });
    Popups::List<PanelPopupDailyRewardsClaim>([] { Popups::Open<PanelPopupDailyRewardsClaim>(false); });
}
