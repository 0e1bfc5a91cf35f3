#include "screens/store/PanelChainedOfferObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/StoreWords.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/RemotePicture.h"
#include "ui/shared/VideoButton.h"

LISTED_COMPONENT(PanelChainedOfferObject);

void PanelChainedOfferObject::Describe(Fields& f)
{
    MEMBERS(f, selectionSprite, TextureBG, offerObjectCount, objItem, offerNameLabel, labelVipPoints, objButton,
            priceCost, buttonFree, labelAction, labelPriceDiscount, lockeditem, spriteLock, checkMark, forwardArrow);
    MEMBERS(f, &PanelChainedOfferObject::OnButton_Purchase, &PanelChainedOfferObject::OnButton_Locked);
    SKIPPED(f, _itemStore, _cost);
}

void PanelChainedOfferObject::EnableItem(const StoreDataItem& step, int index, int taken, int count)
{
    _itemStore = step;
    _cost = step.CostOf(1);
    offerObjectCount->SetText(Text::Format("{0}/{1}", index + 1, count));
    objItem->InitItem(false);
    objItem->EnableItem(step.Info(), false);
    objItem->SetInactive(index < taken);
    offerNameLabel->SetText(StoreWords::TitleOf(step));
    labelVipPoints->SetText(StoreWords::VipPointsOf(step));
    StoreWords::ShowCost(step, _cost, *priceCost, *labelAction);
    const std::string usual = StoreWords::UsualPriceOf(step);
    labelPriceDiscount->Object().SetActive(!usual.empty());
    labelPriceDiscount->SetText(usual);
    selectionSprite->SetActive(index == taken);
    objButton->SetActive(index >= taken);
    lockeditem->SetActive(index > taken);
    checkMark->SetActive(index < taken);
    // each arrow lights up this many seconds later than the one before, so that a light seems to run along them
    constexpr float secondsAStep = 0.2f;
    forwardArrow->Get<TweenColor>()->delay = secondsAStep * static_cast<float>(index);
    forwardArrow->SetActive(index >= taken && index + 1 < count);
    buttonFree->Hide();
    if (index == taken && step.m_IsAvailableOnAds)
        objButton->SetActive(
            !buttonFree->Offer("ChainedOffer", [step](float) { PanelMenuStore::OnStoreEarned(step); }));
}

void PanelChainedOfferObject::ShowPictures(const ChainedOfferData& look)
{
    TextureBG->SetEnabled(false);
    RemotePicture::Show(*TextureBG, look.m_BGImage);
    if (look.m_IsFullCardDisplay) objItem->ShowPicture(_itemStore.Picture(), true);
}

void PanelChainedOfferObject::Stamp() const
{
    constexpr float large = 2.4f, seconds = 0.3f;
    checkMark->SetLocalScale(Vec3(large));
    TweenScale::Begin(*checkMark, seconds, Vec3(1.0f), {.ease = Ease::BackOut});
}

void PanelChainedOfferObject::OnButton_Purchase()
{
    if (lockeditem->IsActive()) return OnButton_Locked();
    PanelMenuStore::OnStoreAttemptPurchase(_itemStore, 1, _cost);
}

void PanelChainedOfferObject::OnButton_Locked()
{
    constexpr float aside = 26.0f, height = 80.0f, seconds = 0.7f;
    spriteLock->SetLocalPosition({aside, height, 0.0f});
    TweenPosition::Begin(*spriteLock, seconds, {0.0f, height, 0.0f}, {.ease = Ease::ElasticOut});
    PanelTooltip::AttemptShowTooltip(*lockeditem, Texts::Get("k_CHAINED_OFFER_CLAIM_PREVIOUS"), {});
}
