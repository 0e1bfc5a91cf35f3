/*
 * Opens the popup for a new stage of the VIP pass and supplies its bar with the pass's numbers.
 * ShowStageUp() starts the bar at the previous stage and points, while the overrides of
 * VipPointsBar tell it the present ones and the limit of each stage.
 */
#include "screens/vip/PanelPopupStageUp.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "ui/framework/popups/PopupManager.h"

LISTED_COMPONENT(PanelPopupStageUp);
LISTED_COMPONENT(VipPointsBar);

static VipPassManager& VipPass() { return *PlayerData::Current().m_vipPassManager; }

bool PanelPopupStageUp::ShowStageUp(PopupManagerButtonDelegate callback)
{
    VipPassManager& pass = VipPass();
    // Without a new stage, the callback is dropped and never called.
    if (!pass.GetXpLevelUp()) return false;
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupStageUp>("PanelPopupStageUp", "StageUp",
                                                                               std::move(callback));
    if (popup) {
        popup->experience->Show(pass.previousVipStageLevel, pass.previousVipPoints);
        popup->ShowPopup(Texts::Get("k_PACK_VIP_PASS"), {},
                         {pass.cachedVipStageRewards.begin(), pass.cachedVipStageRewards.end()});
    }
    // Comes last, after the popup has taken the previous stage, the previous points and the cached
    // rewards. It also runs if the popup couldn't be opened.
    pass.CacheXpStageUp();
    return static_cast<bool>(popup);
}

// --- The points

int VipPointsBar::LevelNow() const { return VipPass().GetCurrentVipStage(); }
int64_t VipPointsBar::PointsNow() const { return VipPass().GetCurrentVipPoints(); }
int64_t VipPointsBar::PointsToLeave(int stage) const { return VipPass().GetVipPointsLimit(stage); }
std::string VipPointsBar::NameOf(int stage) const { return Texts::Format("k_STAGE_TEXT", stage); }
