#include "screens/store/PanelMenuStoreItem.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "shop/Till.h"
#include "ui/framework/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"

LISTED_COMPONENT(PanelMenuStoreItem);

void PanelMenuStoreItem::Describe(Fields& f)
{
    MEMBERS(f, objItem, labelName, priceCost, objInactive, countdown, &PanelMenuStoreItem::OnButton_Select);
    SKIPPED(f, m_product);
}

void PanelMenuStoreItem::EnableItem(const StoreDataItem& product)
{
    m_product = product;
    objItem->InitItem(false);
    objItem->EnableItem(product.Info(), false);
    objItem->ToggleInput(false);
    labelName->SetText(product.PackName.empty() ? PanelMenuItemObject::GetTitle(product.Info())
                                                : Texts::Get(product.PackName));
    Currency cost = product.CostOf(1);
    priceCost->Show(cost.Type, static_cast<int64_t>(cost.Amount));
    objInactive->SetActive(!Till::CanBuy(product, 1));
    std::optional<int64_t> left = product.SaleNow().Countdown();
    countdown->Object().SetActive(left.has_value());
    if (left) countdown->Show(GameManager::TimeInSeconds() + *left);
}

void PanelMenuStoreItem::OnButton_Select()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    Popups::Open<PanelPopupStoreItemInfo>(m_product);
}
