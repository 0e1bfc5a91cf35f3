/*
 * Shows a tile for the VIP pass that the player has, or one for each pass on sale, and opens the
 * VIP hub on a tap, whichever tile is in view.
 */
#include "screens/home/PanelMenuHomeWidgetVIP.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "ui/framework/HomeClickTracker.h"

LISTED_COMPONENT(PanelMenuHomeWidgetVIP);

/// Returns the player's pass; without one, the passes that are for sale, the best one first.
std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeWidgetVIP::Entries()
{
    using enum eSubscriptionVipPassType;
    const eSubscriptionVipPassType own =
        PlayerData::Exists() ? PlayerData::Current().m_vipPassManager->GetActiveSubscriptionPass() : NONE;
    std::vector<eSubscriptionVipPassType> passes;
    // An own pass hides those for sale. With neither, the list stays empty and the widget gets no
    // entries.
    if (own != NONE)
        passes = {ExtendedToNormal(own)};
    else if (PanelPopupVipHub::IsPassForSale())
        passes = {VIP_PASS_PREMIUM, VIP_PASS_PLUS, VIP_PASS_BASIC};
    std::vector<Entry> entries;
    // The title is the same for each pass. The key of the info text ends in the pass's enum text,
    // so a pass added above needs a text under such a key.
    for (eSubscriptionVipPassType pass : passes)
        entries.push_back({.title = Texts::Get("k_PACK_VIP_PASS"),
                           .item = {eItemCategory::SUBSCRIPTION_VIP_PASS, static_cast<int>(pass), 0, 0, 0},
                           .info = Texts::Get("k_" + EnumText(pass))});
    return entries;
}

void PanelMenuHomeWidgetVIP::OnButton_Select()
{
    HomeClickTracker::CountClick(&ClickData::VipPass);
    PanelPopupVipHub::ShowVipHub();
}
