#include "screens/team/PanelMenuItemSelectObject.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "screens/adverts/VideoRewards.h"
#include "shop/AdPlacements.h"
#include "shop/StoreDataManager.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/VideoButton.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuItemSelectObject);

void PanelMenuItemSelectObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, objItem, labelName, labelTimer, labelOwned, labelAmount, widgetSubtract, widgetAdd, buttonUse, labelUse,
            buttonBuy, priceBuy, buttonFree, spriteSelected, labelSource, &PanelMenuItemSelectObject::OnButton_Subtract,
            &PanelMenuItemSelectObject::OnButton_Add, &PanelMenuItemSelectObject::OnButton_Use,
            &PanelMenuItemSelectObject::OnButton_Buy);
    SKIPPED(f, OnAmountChange, OnUse, OnBuy, m_supply, m_amount);
}

void PanelMenuItemSelectObject::EnableItem(const Supply& supply, int amount)
{
    m_supply = supply;
    objItem->InitItem(false);
    objItem->EnableItem(supply.info, false);
    labelName->SetText(PanelMenuItemObject::GetTitle(supply.info));
    labelTimer->SetText(supply.time);
    labelOwned->SetText(Text::Format("{0} / {1}", supply.owned, supply.most));
    buttonUse->Object().SetActive(supply.owned > 0);
    // a touch that began while the button belonged to another item is dropped
    buttonUse->Object().Get<TouchArea>()->Renew();
    buttonBuy->Object().SetActive(supply.owned < 1 && Product());
    labelSource->Object().SetActive(supply.owned < 1 && !Product());
    OfferVideo();
    SetAmount(amount);
    Object().SetActive(true);
}

/// If the player has none of this item, offers one for watching a video.
void PanelMenuItemSelectObject::OfferVideo()
{
    buttonFree->Hide();
    const StoreDataItem* product = m_supply.owned < 1 ? Product() : nullptr;
    if (!product || !AdPlacements::IsAvailable(*product)) return;
    const auto refresh = Bind(this, [this] {
        m_supply.owned = PlayerData::Current().m_inventory->m_ItemsInventory.Count(m_supply.info.Id());
        EnableItem(Supply(m_supply), m_amount);
    });
    const bool isThere =
        buttonFree->Offer(AdPlacements::PlacementOf(*product), [refresh, gift = *product](float worth) {
            VideoRewards::Give(gift, worth);
            refresh();
        });
    buttonBuy->Object().SetActive(!isThere);
}

const StoreDataItem* PanelMenuItemSelectObject::Product() const
{
    ItemInfo info = m_supply.info;
    // The second subtype says how the item works. The store's products don't have one, except for energy refills, so it
    // is cleared to find the product.
    if (info.Item != eItemCategory::ENERGY_REFILLS) info.Subtype2 = 0;
    return StoreDataManager::Current().GetStoreDataItem(info);
}

/// Returns how many of the item the player can choose. If the player has some: as many of them as are useful now. If
/// they must be bought first: even more than are useful now, if the player can keep the others for later.
int PanelMenuItemSelectObject::HighestAmount() const
{
    if (m_supply.owned > 0) return std::min(m_supply.usable, m_supply.owned);
    if (!Product()) return 0;
    return m_supply.keeps ? m_supply.most : std::min(m_supply.usable, m_supply.most);
}

void PanelMenuItemSelectObject::SetAmount(int amount)
{
    constexpr float pale = 0.25f, seconds = 0.125f;
    m_amount = amount;
    labelAmount->SetText(std::to_string(amount));
    labelUse->SetText(Texts::Get(amount > 0 ? "k_ITEMS_USE" : "k_BUTTON_SELECT"));
    for (const auto& button : {buttonUse, buttonBuy}) button->Object().Get<Button>()->isMain = amount > 0;
    const auto show = [](Widget& widget, bool isReady) {
        widget.SetAlpha(isReady ? 1.0f : pale);
        // a disabled touch area can't be selected with the keyboard
        widget.Object().Get<TouchArea>()->SetEnabled(isReady);
    };
    show(*widgetSubtract, amount > 0);
    show(*widgetAdd, amount < HighestAmount());
    TweenAlpha::Begin(spriteSelected->Object(), seconds, amount > 0 ? 1.0f : 0.0f);
    if (const StoreDataItem* product = Product()) {
        const Currency cost = product->CostOf(std::max(amount, 1));
        priceBuy->Show(cost.Type, static_cast<int64_t>(cost.Amount));
    }
}

void PanelMenuItemSelectObject::SetUsable(int usable)
{
    m_supply.usable = usable;
    SetAmount(std::min(m_amount, HighestAmount()));
}

void PanelMenuItemSelectObject::Remove()
{
    Object().SetActive(false);
    Object().Destroy();
}

void PanelMenuItemSelectObject::OnButton_Subtract()
{
    if (m_amount < 1) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    SetAmount(m_amount - 1);
    OnAmountChange(*this);
}

void PanelMenuItemSelectObject::OnButton_Add()
{
    if (m_amount >= HighestAmount()) return;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    SetAmount(m_amount + 1);
    OnAmountChange(*this);
}

/// The first press chooses one item, the next one uses it.
void PanelMenuItemSelectObject::OnButton_Use()
{
    if (m_amount < 1) return OnButton_Add();
    OnUse(*this);
}

void PanelMenuItemSelectObject::OnButton_Buy()
{
    if (m_amount < 1) return OnButton_Add();
    OnBuy(*this);
}
