#include "engine/scene/ComponentTypes.h"
#include "modes/events/EventData.h"
#include "screens/war/PanelPopupAllianceWarRewards.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuAllianceWarEventObject;
class PanelMenuAllianceWarSeasonObject;
class PanelMenuAllianceWars;
class PanelMenuNodeSelectWarObject;

void WarScreens()
{
    ComponentTypes::RegisterListed<PanelMenuAllianceWars, PanelMenuAllianceWarEventObject, PanelMenuNodeSelectWarObject,
                                   PanelMenuAllianceWarSeasonObject>();
    Popups::List<PanelPopupAllianceWarRewards>([] {
        const auto war = std::make_shared<EventData>();
        war->league = std::make_shared<QV_League>();
        war->league->name = "War";
        Popups::Open<PanelPopupAllianceWarRewards>(war, eAllianceWarTier::TIER_3);
    });
}
