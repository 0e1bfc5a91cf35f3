#include "screens/frame/LootClaim.h"

#include "engine/data/Texts.h"
#include "items/tables/Gacha.h"
#include "player/rewards/LootOpening.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "ui/framework/PopupManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <functional>

/// The bar above counts what came when it arrives there.
static bool Show(const std::string& title, const std::function<std::vector<Loot>()>& open)
{
    PanelMenuPlayer::OnToggleTallyEvent(false);
    std::vector<Loot> opened = open();
    auto popup = opened.empty()
                     ? Ref<PanelPopupItemReward>()
                     : PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemReward>("PanelPopupItemReward");
    if (!popup) {
        PanelMenuPlayer::OnToggleTallyEvent(true);
        return !opened.empty();
    }
    if (opened.size() == 1) {
        popup->ShowLoot(title, opened[0]);
        return true;
    }
    std::vector<ItemInfo> items;
    for (const Loot& loot : opened) items.emplace_back(loot.item);
    popup->ShowPopup(title, {}, items);
    return true;
}

// At rest: the vault on the stage, and cases from which the player chooses.
bool LootClaim::Show(GachaType type)
{
    return ::Show(PanelMenuItemObject::GetTitle(eItemCategory::GACHA, static_cast<int>(type), 0), [type] {
        std::optional<Loot> loot = LootOpening::ClaimGacha(type);
        return loot ? std::vector{*loot} : std::vector<Loot>();
    });
}

bool LootClaim::ShowAll()
{
    return ::Show(Texts::Get("k_REWARDS"), [] { return LootOpening::OpenAll(eGachaTabType::ALL); });
}
