#include "engine/scene/ComponentTypes.h"
#include "screens/war/PanelPopupAllianceWarRewards.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuAllianceWarEventObject;
class PanelMenuAllianceWarSeasonObject;
class PanelMenuAllianceWarProgress;
class PanelMenuAllianceWars;
class PanelMenuNodeSelectWarObject;

void WarScreens()
{
    ComponentTypes::RegisterListed<PanelMenuAllianceWars, PanelMenuAllianceWarEventObject, PanelMenuAllianceWarProgress,
                                   PanelMenuNodeSelectWarObject, PanelMenuAllianceWarSeasonObject>();
    Popups::List<PanelPopupAllianceWarRewards>(
        [] { Popups::Open<PanelPopupAllianceWarRewards>("War", eAllianceWarTier::TIER_3); });
}
