/*
 * Sets a manager's badge and upgrade mark before the shared refresh draws the rest. On an owned
 * card both follow the player's data; for other managers both are switched off.
 */
#include "ui/shared/cards/PanelMenuMgrListObject.h"

#include "engine/scene/ListedComponent.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/managers/TeamManager.h"

#include <algorithm>
#include <limits>

LISTED_COMPONENT(PanelMenuMgrListObject);

void PanelMenuMgrListObject::RefreshSquad(const TeamManager* data)
{
    const PlayerData& player = PlayerData::Current();
    if (data && Owned()) {
        const auto cards = [&](eMgrRankUpTier tier) {
            return player.m_inventory->m_ItemsInventory.Count(
                {eItemCategory::MGR_RANKUP_CARDS, static_cast<int>(tier)});
        };
        // This check pretends that the player has unlimited cards, so ShowUpgrade can tell a rise
        // that lacks only cards from one possible now.
        const auto enough = [](eMgrRankUpTier) { return std::numeric_limits<int>::max(); };
        const auto& newOnes = player.m_ownedTeamManagers.m_newOwnedTeamManagers;
        widgetNewBadge->SetActive(std::ranges::find(newOnes, data->GetManagerKey()) != newOnes.end());
        ShowUpgrade(data->IsMaxedOut(), data->IsRankUpAvailable(cards), data->IsRankUpAvailable(enough));
    } else if (data) {
        widgetNewBadge->SetActive(false);
        widgetUpgrade->SetActive(false);
    }
    PanelMenuMgrObject::RefreshSquad(data);
}
