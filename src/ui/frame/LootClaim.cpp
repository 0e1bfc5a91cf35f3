/*
 * Claims a gacha's loot and shows it in the reward popup. The claim comes first, so the navigation
 * is refreshed afterwards, for both loot and squad, even if nothing was claimed.
 */
#include "ui/frame/LootClaim.h"

#include "player/rewards/LootOpening.h"
#include "ui/frame/PanelMenuNavigation.h"
#include "ui/frame/PanelMenuPlayer.h"
#include "ui/frame/PanelPopupItemReward.h"
#include "ui/framework/PopupManager.h"
#include "ui/shared/PanelMenuItemObject.h"

// At rest: the vault on the stage, and cases from which the player chooses.
bool LootClaim::Show(GachaType type)
{
    PanelMenuPlayer::OnToggleTallyEvent(false);
    std::optional<Loot> loot = LootOpening::ClaimGacha(type);
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::LOOT);
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::SQUAD);
    auto popup = loot ? PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemReward>("PanelPopupItemReward")
                      : Ref<PanelPopupItemReward>();
    if (!popup) {
        // The tally was switched off before the claim, and without a popup it has to be switched
        // on again here.
        PanelMenuPlayer::OnToggleTallyEvent(true);
        // Tells whether loot was claimed, not whether it was shown: loot without a popup still
        // gives true.
        return loot.has_value();
    }
    popup->ShowPopup(PanelMenuItemObject::GetTitle(eItemCategory::GACHA, static_cast<int>(type), 0), {},
                     {ItemInfo(loot->item)});
    return true;
}
