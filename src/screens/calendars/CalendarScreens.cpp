#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "screens/calendars/PanelPopupDailyRewardsClaim.h"
#include "screens/calendars/PanelPopupDailyRewardsStatus.h"
#include "ui/framework/popups/Popups.h"

class PanelDailyRewardTab;
class PanelPopupDailyRewardsClaimObject;

void CalendarScreens()
{
    ComponentTypes::RegisterListed<PanelDailyRewardTab, PanelMenuDailyRewardObject,
                                   PanelPopupDailyRewardsClaimObject>();
    Popups::List<PanelPopupDailyRewards>([] { Popups::Open<PanelPopupDailyRewards>(); });
    Popups::List<PanelPopupDailyRewardsStatus>([] {
        constexpr int64_t hours = 30 * 3600;
        Popups::Open<PanelPopupDailyRewardsStatus>(ItemInfo(eItemCategory::CURRENCY, 0, 0, 20, 0), 3,
                                                   PanelMenuDailyRewardObject::Day::Later,
                                                   GameManager::TimeInSeconds() + hours);
    });
    Popups::List<PanelPopupDailyRewardsClaim>([] { Popups::Open<PanelPopupDailyRewardsClaim>(); });
}
