/*
 * Lists the VIP popups together with functions that open them on a made-up player. VipScreens()
 * registers the components and both popups. Each opening function first gets the pass from
 * MadeUpPass(), so that there is something to show.
 */
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/StoreSubscriptionSaveData.h"
#include "screens/MadeUpPlayer.h"
#include "screens/vip/PanelPopupStageUp.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "ui/framework/popups/Popups.h"

// Declarations are enough here, since both types are only named as template arguments.
class PanelPopupVipPerkObject;
class PanelPopupVipStageObject;

static VipPassManager& MadeUpPass()
{
    VipPassManager& pass = *MadeUpPlayer().m_vipPassManager;
    // Only without existing player data is a basic pass added, which runs out one day (86,400
    // seconds) from now.
    if (!PlayerData::Exists())
        pass.UpdateVipPass({.productId = "com.quovanegames.kravix.vip_pass_basic",
                            .storeSubscriptionExpTime = GameManager::TimeInSeconds() + 86'400});
    return pass;
}

static void ShowHub()
{
    MadeUpPass();
    PanelPopupVipHub::ShowVipHub(PanelPopupVipHub::TabType::PERK);
}

static void ShowNewStage()
{
    VipPassManager& pass = MadeUpPass();
    // Adds the full limit of the next stage, which suffices from any starting point: 200 of 500
    // points become 700. Without a new stage, ShowStageUp() would open nothing.
    pass.AddVipPoints(static_cast<int>(pass.GetNextVipPoints()));
    PanelPopupStageUp::ShowStageUp({});
}

void VipScreens()
{
    ComponentTypes::RegisterListed<PanelPopupVipPerkObject, PanelPopupVipStageObject, VipPointsBar>();
    Popups::List<PanelPopupStageUp>(ShowNewStage);
    Popups::List<PanelPopupVipHub>(ShowHub);
}
