#include "screens/store/PanelMenuStoreItem.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "screens/adverts/VideoRewards.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/StoreWords.h"
#include "shop/AdPlacements.h"
#include "shop/StoreDataManager.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/VideoButton.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuStoreItem);

void PanelMenuStoreItem::Describe(Fields& f)
{
    MEMBERS(f, objItem, labelName, lableLimit, countdown, objTag, labelTag, objBonus, objButton, priceCost, buttonFree,
            labelAction, labelPriceDiscount, objUnavailable, labelUnavailable, labelUnavailableTime, spriteLock);
    MEMBERS(f, &PanelMenuStoreItem::OnButton_Info, &PanelMenuStoreItem::OnButton_Purchase);
    SKIPPED(f, m_product, _cost, m_ownPlace);
}

void PanelMenuStoreItem::EnableItem(const StoreDataItem& product)
{
    const bool isSame = product.m_ItemID == m_product.m_ItemID;
    const int choice = isSame ? m_product.selectedContainerBundle : product.selectedContainerBundle;
    m_product = product;
    m_product.selectedContainerBundle = choice;
    LoadIcon();
    LoadItem();
}

/// Returns the item that the tile shows; for an offer with several parts, that of the next part.
static ItemInfo Shown(const StoreDataItem& product)
{
    const std::vector<ChainedOfferData>& steps = product.m_chainedOfferItemDataList;
    if (steps.empty()) return product.Info();
    auto next = steps.size() - static_cast<size_t>(product.PurchasesLeft().value_or(0));
    const StoreDataItem* step =
        StoreDataManager::Current().GetStoreDataItem(steps[std::min(next, steps.size() - 1)].m_BundleID);
    return step ? step->Info() : product.Info();
}

void PanelMenuStoreItem::LoadIcon()
{
    if (!objItem) return;
    objItem->InitItem(false);
    objItem->EnableItem(Shown(m_product), false);
    if (const StoreDataItem usual = StoreWords::WithoutBonus(m_product); usual.Quantity() < m_product.Quantity())
        objItem->ShowBonus(Shown(usual));
    objItem->ShowPicture(m_product.Picture(), !m_product.m_chainedOfferItemDataList.empty());
    objItem->ToggleInput(false);
}

void PanelMenuStoreItem::LoadItem()
{
    labelName->SetText(StoreWords::TitleOf(ProductForSale()));
    const std::string limit = StoreWords::LimitOf(ProductForSale()), points = StoreWords::VipPointsOf(ProductForSale());
    lableLimit->SetText(limit.empty() || points.empty() ? limit + points : Texts::Listed({limit, points}));
    const std::string tag = StoreWords::TagOf(ProductForSale());
    objTag->SetActive(!tag.empty());
    labelTag->SetText(tag);
    objBonus->SetActive(ProductForSale().m_IsBonusReward && !ProductForSale().bonusRewardList.empty());
    const std::optional<int64_t> left = ProductForSale().CurrentSale().Countdown();
    countdown->Object().SetActive(left.has_value());
    if (left)
        countdown->Show(GameManager::TimeInSeconds() + *left + 1,
                        // the countdown ends one second later, since the offer is still valid in its last second
                        [this] { EnableItem(m_product); });
    FitPicture();
    LoadCost();
    LoadObstacle();
    LoadVideo();
}

/// Makes the item's picture so small that it stays below the countdown, if there is one.
void PanelMenuStoreItem::FitPicture()
{
    if (!objItem) return;
    SceneObject& tile = objItem->Object();
    if (!m_ownPlace) m_ownPlace = tile.LocalPose();
    Pose place = *m_ownPlace;
    const float half = 0.5f * static_cast<float>(tile.Get<Widget>()->Height()) * place.scale.y;
    const float bottom = place.position.y - half;
    const Label& time = *countdown->Get<Label>();
    const float free = time.Object().LocalPosition().y - 0.5f * static_cast<float>(time.Height()) - bottom;
    const float part = time.IsActive() ? std::min(1.0f, free / (2.0f * half)) : 1.0f;
    place.scale = place.scale * part;
    place.position.y = bottom + part * half;
    tile.SetLocalPose(place);
}

void PanelMenuStoreItem::LoadCost()
{
    _cost = ProductForSale().CostOf(1);
    StoreWords::ShowCost(ProductForSale(), _cost, *priceCost, *labelAction);
    const std::string usual = StoreWords::UsualPriceOf(ProductForSale());
    labelPriceDiscount->Object().SetActive(!usual.empty());
    labelPriceDiscount->SetText(usual);
}

void PanelMenuStoreItem::LoadObstacle()
{
    const std::optional<StoreWords::Obstacle> obstacle = StoreWords::ObstacleOf(ProductForSale());
    objButton->SetActive(!obstacle);
    objUnavailable->SetActive(obstacle.has_value());
    spriteLock->SetActive(obstacle && obstacle->isLock);
    if (objItem) objItem->SetInactive(obstacle.has_value());
    if (!obstacle) return;
    const bool isTimed = obstacle->until > 0;
    labelUnavailable->SetText(obstacle->text);
    labelUnavailable->Object().SetLocalPosition({0.0f, isTimed ? 14.0f : 0.0f, 0.0f});
    labelUnavailableTime->Object().SetActive(isTimed);
    if (isTimed) labelUnavailableTime->Show(obstacle->until, [this] { EnableItem(m_product); });
}

/// Shows the button that gives the product for watching a video. Products that can't be had in any other way open a
/// popup of their own.
void PanelMenuStoreItem::LoadVideo()
{
    const StoreDataItem& product = ProductForSale();
    buttonFree->Hide();
    if (!objButton->IsSetActive() || product.m_AdOnlyItem || !AdPlacements::IsAvailable(product)) return;
    const auto give = [product](float worth) { VideoRewards::Give(product, worth); };
    objButton->SetActive(!buttonFree->Offer(AdPlacements::PlacementOf(product), give));
}

void PanelMenuStoreItem::OnButton_Info() { PanelMenuStore::OnStoreAttemptInfo(ProductForSale()); }

void PanelMenuStoreItem::OnButton_Purchase()
{
    if (ProductForSale().m_PopupItem && StoreWords::ActionOf(ProductForSale()).empty()) return OnButton_Info();
    PanelMenuStore::OnStoreAttemptPurchase(ProductForSale(), 1, _cost);
}
