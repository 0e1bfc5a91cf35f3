#include "screens/loot/PanelMenuLootGachaObject.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/LootOpening.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/store/PanelMenuStore.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MainButton.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/VideoButton.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuLootGachaObject);

void PanelMenuLootGachaObject::Describe(Fields& f)
{
    MEMBERS(f, objItem, labelName, labelTimer, objShards, buttonClaim, buttonStore, buttonSpeedUp, labelShard,
            spriteShard, objUnavailable, objBadge, objRerollBadge, spriteVipPass, labelContents, gridContents,
            &PanelMenuLootGachaObject::OnButton_Claim, &PanelMenuLootGachaObject::OnButton_Info,
            &PanelMenuLootGachaObject::OnButton_Store, &PanelMenuLootGachaObject::OnButton_Shards,
            &PanelMenuLootGachaObject::OnButton_Badge, &PanelMenuLootGachaObject::OnButton_RerollBadge);
    SKIPPED(f, _type, contents);
}

void PanelMenuLootGachaObject::ShowVipPass(Sprite& mark, const Gacha& gacha)
{
    mark.Object().SetActive(LootOpening::IsBetterForPlayer(gacha));
    mark.SetSpriteName(
        PanelMenuItemObject::GetVipPassIcon(PlayerData::Current().m_vipPassManager->GetActiveSubscriptionPass()));
}

void PanelMenuLootGachaObject::DisableGacha()
{
    _type = GachaType::MAX;
    Object().SetActive(false);
}

void PanelMenuLootGachaObject::Refresh()
{
    if (const Gacha* gacha = ItemTables::Current().GetGacha(_type)) ShowProgress(*gacha);
}

void PanelMenuLootGachaObject::EnableGacha(const Gacha& gacha)
{
    Object().SetActive(true);
    _type = gacha.m_eGachaCollectionType;
    objBadge->SetActive(gacha.m_UsesOnlySharedKeys);
    objRerollBadge->SetActive(gacha.AvailableForReRoll);
    ShowVipPass(*spriteVipPass, gacha);
    ShowProgress(gacha);
    LoadContents(LootOpening::CaseForPlayer(gacha));
}

// --- How many the player has

void PanelMenuLootGachaObject::ShowProgress(const Gacha& gacha)
{
    const LootCases::TimedGacha* timed = PanelMenuLoot::Cases().GetTimedGacha(_type);
    const int count = PanelMenuLoot::Cases().GetGachaQuantity(_type);
    const int keys = gacha.m_UsesOnlySharedKeys
                         ? PanelMenuLoot::Cases().GetGachaSharedKeysCount(gacha.m_UsesSharedKeyType)
                         : PanelMenuLoot::Cases().GetGachaShards(_type);
    const bool isLocked = gacha.IsLocked(GameManager::TimeInSeconds());
    ItemInfo info(eItemCategory::GACHA, static_cast<int>(_type), 0, 0, 0);
    info.Quantity = count;
    objItem->InitItem(false);
    objItem->EnableItem(info, false);
    // hides the item's badge, since the card has badges of its own, which explain themselves when pressed
    objItem->spriteBadge->SetEnabled(false);
    objItem->ToggleInput(false);
    labelName->SetText(PanelMenuItemObject::GetTitle(info));

    const int64_t now = GameManager::TimeInSeconds();
    const int64_t ready = isLocked ? gacha.OpensAt() : count == 0 && timed ? timed->readyAt : 0;
    const bool hasProgress = !isLocked && count == 0 && (gacha.m_IsShardGacha || gacha.m_UsesOnlySharedKeys);
    buttonClaim->SetActive(!isLocked && count > 0);
    buttonStore->SetActive(!isLocked && count == 0 && !timed && !hasProgress &&
                           StoreDataManager::Current().GetStoreSection(eItemCategory::GACHA, static_cast<int>(_type)));
    const auto* cases = Object().GetInParents<PanelMenuLoot>();
    const bool opensAll = cases && cases->buttonOpenAll->IsSetActive();
    MainButton::Mark(*Get<Button>(), *buttonClaim->Get<Sprite>(), buttonClaim->IsSetActive() && !opensAll);
    objUnavailable->SetActive(isLocked);
    labelTimer->Object().SetActive(ready > now);
    if (ready > now) labelTimer->Show(ready, Bind(this, &PanelMenuLootGachaObject::Refresh));
    OfferSpeedUp(*buttonSpeedUp, _type, Bind(this, [this] { Refresh(); }));
    objShards->Object().SetActive(hasProgress);
    objShards->SetValue(static_cast<float>(keys) / static_cast<float>(std::max(gacha.m_MaxShardLimit, 1)), false);
    labelShard->SetText(Text::Format("{0}/{1}", keys, gacha.m_MaxShardLimit));
    const GachaSharedKeys* shared = ItemTables::Current().GetSharedKeys(gacha.m_UsesSharedKeyType);
    const bool isShared = gacha.m_UsesOnlySharedKeys && shared;
    spriteShard->SetSpriteName(isShared ? shared->m_PathShardBase : gacha.m_PathShardBase);
    spriteShard->SetColor(isShared ? shared->m_ColorBase : gacha.m_ColorBase);
}

void PanelMenuLootGachaObject::OfferSpeedUp(VideoButton& button, GachaType type, std::function<void()> then)
{
    const LootCases::TimedGacha* timed = PanelMenuLoot::Cases().GetTimedGacha(type);
    const bool isAwaited = timed && PanelMenuLoot::Cases().GetGachaQuantity(type) == 0;
    const int64_t left = isAwaited ? timed->readyAt - GameManager::TimeInSeconds() : 0;
    if (left <= 0) return button.Hide();
    button.OfferTime("SpeedUp_" + EnumText(type), left, [type, then = std::move(then)](float minutes) {
        constexpr float minute = 60.0f;
        const int seconds = static_cast<int>(minutes * minute);
        PanelMenuLoot::Cases().ShortenTimedGacha(type, seconds);
        const RewardItem skipped(eItemCategory::GACHA, static_cast<int>(type), 0, seconds);
        Reports::Record("On_Ad_Clicked", {{"kind", "Skip Timer"}, {"reward", skipped}});
        then();
    });
}

// --- Possible contents

void PanelMenuLootGachaObject::LoadContents(const Gacha& gacha)
{
    std::vector<ItemInfo> items = gacha.GetGachaInfo(PlayerData::Level());
    labelContents->SetText(PanelPopupItemInfo::ContentsCaption(gacha, items.size()));
    contents.ShowOne(*gridContents, std::move(items));
}

void PanelMenuLootGachaObject::UpdateContents()
{
    if (Object().IsActive()) contents.TurnToNextPage();
}

void PanelMenuLootGachaObject::ShowUnlike(const std::vector<Ref<PanelMenuLootGachaObject>>& others)
{
    const auto showsTheSame = [this](const Ref<PanelMenuLootGachaObject>& other) {
        const ItemInfo *own = contents.Shown(), *theirs = other->contents.Shown();
        if (other.Get() == this || !other->Object().IsSetActive() || !own || !theirs) return false;
        return own->Item == theirs->Item && own->Subtype1 == theirs->Subtype1; // even if the stars differ
    };
    for (size_t left = contents.PageCount(); left > 1 && std::ranges::any_of(others, showsTheSame); --left)
        contents.TurnPages(1);
}

// --- Buttons

void PanelMenuLootGachaObject::OnButton_Claim()
{
    if (PanelMenuLoot::Cases().GetReadyQuantity(_type) > 0)
        PanelMenuLoot::OnAttemptLootClaimEvent(_type);
    else
        OnButton_Info();
}

void PanelMenuLootGachaObject::OnButton_Info()
{
    Popups::Open<PanelPopupItemInfo>(ItemInfo(eItemCategory::GACHA, static_cast<int>(_type), 0, 0, 0));
}

void PanelMenuLootGachaObject::OnButton_Store()
{
    PanelMenuStore::ShowStoreCategory(eItemCategory::GACHA, static_cast<int>(_type));
}

/// Tells which shards or keys are missing, and where to get them.
void PanelMenuLootGachaObject::OnButton_Shards()
{
    const Gacha* gacha = ItemTables::Current().GetGacha(_type);
    if (!gacha) return;
    const ItemInfo missing =
        gacha->m_UsesOnlySharedKeys
            ? ItemInfo(eItemCategory::GACHA_SHARED_KEYS, static_cast<int>(gacha->m_UsesSharedKeyType), 0, 0, 0)
            : ItemInfo(eItemCategory::GACHA_SHARDS, static_cast<int>(_type), 0, 0, 0);
    PanelTooltip::AttemptShowTooltip(
        objShards->Object(), PanelMenuItemObject::GetTitle(missing) + "\n" + PanelMenuItemObject::GetSource(missing),
        {});
}

void PanelMenuLootGachaObject::OnButton_Badge()
{
    const Gacha* gacha = ItemTables::Current().GetGacha(_type);
    if (!gacha) return;
    const std::string keys = Texts::Get("k_SHARED_KEYS_" + EnumText(gacha->m_UsesSharedKeyType));
    PanelTooltip::AttemptShowTooltip(*objBadge, Texts::Get("k_SHARED_GACHA_desc") + " " + keys, {.width = 512});
}

void PanelMenuLootGachaObject::OnButton_RerollBadge()
{
    PanelTooltip::AttemptShowTooltip(*objRerollBadge, Texts::Get("k_POP_REROLL_TOOLTIP"), {});
}
