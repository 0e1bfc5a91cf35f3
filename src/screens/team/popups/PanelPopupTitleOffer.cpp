/*
 * Offers a set of items for gold. ShowPopup prepares everything in a hidden state; once the popup
 * has opened, a routine reveals the items one by one, counts the price down and finishes in
 * ShowEnd, which a skip or an instant offer reaches directly. A purchase goes from
 * OnButton_Purchase through a confirmation to Buy, and all answers are reported.
 * PanelPopupUpgradeOffer shows the same kind of offer and remembers it until the player has
 * answered, so that a visit to the store doesn't lose it.
 */
#include "screens/team/popups/PanelPopupTitleOffer.h"

#include "core/audio/AudioManager.h"
#include "core/audio/CountingSound.h"
#include "core/helpers/OfPlayer.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/eSave.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/StoreWords.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/ItemName.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <numeric>

LISTED_COMPONENT(PanelPopupTitleOfferItemObject);
LISTED_COMPONENT(PanelPopupTitleOffer);
LISTED_COMPONENT(PanelPopupUpgradeOffer);

void PanelPopupTitleOffer::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridItems, labelInfo, labelBadge, objBadge, labelCostInit, spriteCostSlash, labelCostDiscount,
            objButtons, buttonClose, buttonCost, buttonStore, priceCost, areaSkip, &PanelPopupTitleOffer::OnButton_Skip,
            &PanelPopupTitleOffer::OnButton_Purchase);
    SKIPPED(f, m_offer, m_items, m_isInstant);
}

// The offer must not be null, since LoadItems reads it at once. The object is shared, so whoever
// opened the popup can see later whether it was refused.
void PanelPopupTitleOffer::ShowPopup(std::shared_ptr<TitleMatchOfferItem> offer, bool instant)
{
    m_offer = std::move(offer);
    m_isInstant = instant;
    LoadItems();
}

void PanelPopupTitleOfferItemObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, item, spriteGlowBorder, spriteGlow, spriteGlowRay, colorGlow2, colorGlow3);
}

void PanelPopupTitleOfferItemObject::InitItem(int tier, const ItemInfo& info)
{
    // Tiers up to 1 look plain, tier 2 gets a coloured frame and a glowing border, and tiers from
    // 3 on add the glow and its rays in the stronger colours.
    const bool isGood = tier >= 2, isGreat = tier >= 3;
    item->InitItem(false);
    item->EnableItem(info, false);
    ItemName::Show(*item, info, ItemName::Use::Shown);
    if (isGood)
        item->spriteFrame->SetColor(
            PanelMenuSquadObject::GetCharacterFrameColor(isGreat ? eRarity::STAR_4 : eRarity::STAR_3));
    spriteGlowBorder->SetColor(isGreat ? colorGlow3 : colorGlow2);
    spriteGlowBorder->Object().SetActive(isGood);
    for (const auto& glow : {spriteGlow, spriteGlowRay}) glow->Object().SetActive(isGreat);
}

void PanelPopupTitleOffer::LoadItems()
{
    m_items = Templates::MakeMany<PanelPopupTitleOfferItemObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupTitleOfferObject", gridItems->Object(), m_offer->RewardsItemList.size(),
        "{0}_Offer");
    for (size_t i = 0; i < m_items.size(); ++i) {
        // The list of tiers may be shorter than the list of items; items without an entry count as
        // tier 0.
        m_items[i]->InitItem(i < m_offer->RewardTiers.size() ? m_offer->RewardTiers[i] : 0,
                             ItemInfo(m_offer->RewardsItemList[i]));
        // The items start at size zero and stay invisible until TurnOver or ShowEnd enlarges them.
        m_items[i]->Object().SetLocalScale(Vec3(0.0f));
    }
    gridItems->Reposition();
    labelCostInit->SetText(Texts::Fill("{0:n0}", m_offer->CostBase));
    priceCost->Show(eCurrency::Gold, m_offer->CostTotal);
    for (const auto& later : {objBadge, spriteCostSlash, objButtons, buttonClose}) later->SetActive(false);
    // While this area is active, the presentation is still running; OnUncovered uses it as the
    // sign for that.
    areaSkip->SetActive(true);
    labelCostDiscount->SetText("");
    labelInfo->SetText(Texts::Get("k_POP_TITLE_OFFER_DESC_INIT"));
    // The back button stays blocked until ShowEnd, so the player can't leave before the offer is
    // complete.
    restrictBackbutton = true;
}

void PanelPopupTitleOffer::OnOpened()
{
    if (!m_offer) return;
    if (m_isInstant) return ShowEnd();
    StartRoutine(DelayedLoadItems());
}

void PanelPopupTitleOffer::OnUncovered()
{
    // During the presentation this jumps to its end. Afterwards just the buttons are chosen again,
    // since the player's gold may have changed in the popup or screen that covered this one.
    if (m_offer) areaSkip->IsSetActive() ? ShowEnd() : ShowPayment();
}

void PanelPopupTitleOffer::OnButton_Skip()
{
    if (GetInTransition()) return;
    // The routine has to stop first, or it would go on changing the price and call ShowEnd a
    // second time.
    StopAllRoutines();
    ShowEnd();
}

void PanelPopupTitleOffer::TurnOver(size_t item)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
    // Growing takes 0.25 seconds, and the routine waits 0.5 before the next item, so each one is
    // finished before another begins.
    TweenScale::Begin(m_items[item]->Object(), 0.25f, Vec3(1.0f));
}

Routine PanelPopupTitleOffer::DelayedLoadItems()
{
    // An offer with 4 items and a lower price takes about 1 + 4 * 0.5 + 1 = 4 seconds.
    constexpr float beforeSeconds = 1.0f, itemSeconds = 0.5f, countSeconds = 1.0f;
    co_await Seconds(beforeSeconds);
    for (size_t i = 0; i < m_items.size(); ++i) {
        TurnOver(i);
        co_await Seconds(itemSeconds);
    }
    spriteCostSlash->SetActive(StoreWords::HasStruckPrices());
    const auto from = static_cast<float>(m_offer->CostBase), to = static_cast<float>(m_offer->CostTotal);
    // Without a discount there is nothing to count, so the sound and the wait are left out too.
    if (to < from) {
        const CountingSound sound;
        for (float passed = 0.0f; passed < countSeconds; passed += Time::Delta()) {
            // From 1000 to 600, the label shows 800 after half the time. The loop ends before the
            // last value is sure to appear, so ShowEnd writes the exact price.
            labelCostDiscount->SetText(Texts::Fill("{0:n0}", std::lerp(from, to, passed / countSeconds)));
            co_await NextFrame();
        }
    }
    ShowEnd();
}

// Sets the complete final state by itself, because it can be reached before the routine has shown
// anything.
void PanelPopupTitleOffer::ShowEnd()
{
    constexpr int descriptions = 3;
    // The quality of the deal is the sum of the tiers: 3, 2 and 1 give 6. With limits of 4 for
    // good and 7 for great, this would choose the second badge at a scale of 0.9.
    const int deal = std::accumulate(m_offer->RewardTiers.begin(), m_offer->RewardTiers.end(), 0);
    const Deals deals = GetDeals();
    // A duration of 0 brings every item to full size at once, including those that are still
    // growing.
    for (const auto& item : m_items) TweenScale::Begin(item->Object(), 0.0f, Vec3(1.0f));
    for (const auto& shown : {objBadge, objButtons, buttonClose}) shown->SetActive(true);
    areaSkip->SetActive(false);
    spriteCostSlash->SetActive(StoreWords::HasStruckPrices());
    labelCostDiscount->SetText(Texts::Fill("{0:n0}", m_offer->CostTotal));
    ShowPayment();
    labelBadge->SetText(Texts::Get(deal >= deals.great  ? "k_POP_TITLE_OFFER_DEAL_3"
                                   : deal >= deals.good ? "k_POP_TITLE_OFFER_DEAL_2"
                                                        : "k_POP_TITLE_OFFER_DEAL_1"));
    objBadge->SetLocalScale(Vec3(deal >= deals.great ? 1.0f : deal >= deals.good ? 0.9f : 0.8f));
    // The upper end of the range is exclusive, so the number is 1, 2 or 3.
    labelInfo->SetText(Texts::Get(GetKey() + "_DESC_" + std::to_string(Random::Range(1, descriptions + 1))));
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Badge_Unlock");
    restrictBackbutton = false;
}

void PanelPopupTitleOffer::ShowPayment()
{
    // The way to the store replaces the purchase button only if gold is short and the store sells
    // it. Otherwise the purchase button stays, even for a player with too little gold.
    const bool needsStore =
        PlayerData::Current().m_wallet.Gold() < m_offer->CostTotal &&
        StoreDataManager::Current().Sells(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold));
    buttonCost->SetActive(!needsStore);
    buttonStore->SetActive(needsStore);
}

// A price of 0 stands for an answer without a sale. The second report, which lists the items, is
// sent for sales alone.
void PanelPopupTitleOffer::ReportAnswer(const char* status, int gold) const
{
    Reports::Record("On_TitleItemPurchased", {{"status", status}, {"price", gold}});
    if (gold > 0)
        Reports::Record("On_OfferItemsPurchased",
                        {{"event", "Title_Match_Offer"}, {"rewards", m_offer->RewardsItemList}});
}

void PanelPopupUpgradeOffer::ReportAnswer(const char* status, int gold) const
{
    Reports::Record("On_UpgradeItemPurchased", {{"status", status}, {"price", gold}});
    if (gold > 0)
        Reports::Record("On_OfferItemsPurchased",
                        {{"event", "Upgrade_Offer_On_Loss"}, {"rewards", Offer().RewardsItemList}});
}

void PanelPopupTitleOffer::OnButton_Left()
{
    // Set before the base class handles the button, so that code which receives the answer already
    // finds the offer refused. The way to the store doesn't set it, since the player may come
    // back.
    m_offer->isRefused = true;
    ReportAnswer("Continue", 0);
    PopUpBase::OnButton_Left();
}
void PanelPopupTitleOffer::OnButton_Center() // leads to the store
{
    ReportAnswer("UnSuccessful", 0);
    PopUpBase::OnButton_Center();
}
void PanelPopupTitleOffer::OnButton_Close()
{
    m_offer->isRefused = true;
    ReportAnswer("Close", 0);
    PopUpBase::OnButton_Close();
}

void PanelPopupTitleOffer::OnButton_Purchase()
{
    if (GetInTransition()) return;
    // Nothing is paid yet: Buy runs after the player has agreed in the popup that this opens.
    PanelPopupBuy::AskForGold(Texts::Get(GetKey()), {eCurrency::Gold, static_cast<float>(m_offer->CostTotal)},
                              callback.stillHolds, Bind(this, [this] { Buy(); }));
}

void PanelPopupTitleOffer::Buy()
{
    // A failed purchase is reported and leaves the popup open, so the player can try again or
    // choose another button.
    if (!m_offer->Buy()) return ReportAnswer("UnSuccessful", 0);
    ReportAnswer("Successful", m_offer->CostTotal);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER | eSave::WALLET);
    // Keeps the offer alive beyond the popup: handling the right button can close it, and its
    // members must not be used after that. The items below are therefore read from this copy.
    const std::shared_ptr<TitleMatchOfferItem> bought = m_offer;
    // acts as if the player had pressed the right button: the code that opened the popup closes it then
    OnButton_Right();
    std::vector<ItemInfo> items(bought->RewardsItemList.begin(), bought->RewardsItemList.end());
    Popups::Open<PanelPopupItemReward>(Texts::Get("k_POP_TITLE_OFFER_REWARDS"), "", items);
}

// --- After progress

namespace {

// The offer belongs to the mode in which it was made; Valid doesn't accept it for another one.
struct Remembered
{
    std::shared_ptr<TitleMatchOfferItem> offer;
    eGameMode mode = eGameMode::NONE;
};
const OfPlayer<Remembered> s_remembered;

}

bool PanelPopupUpgradeOffer::Valid(eGameMode mode) { return s_remembered->offer && s_remembered->mode == mode; }

// Returns false without calling the callback if there is no offer to show.
bool PanelPopupUpgradeOffer::Attempt(eGameMode mode, PopupManagerButtonDelegate callback)
{
    // Determined before a new offer is stored, because it is also passed to the popup as
    // `instant`: an offer that the player has seen before appears without the presentation.
    const bool isKnown = Valid(mode);
    if (!isKnown) {
        const std::optional<TitleMatchOfferItem> offer = GoldOffers::GetUpgradeOffer();
        if (!offer) return false;
        *s_remembered = {std::make_shared<TitleMatchOfferItem>(*offer), mode};
    }
    const auto answer = [callback = std::move(callback)](const std::string& tag, PopupButtonClick click,
                                                         PopUpBase* popup) {
        // forgets the offer, unless the player goes to the store (the centre button) and may come back to it
        if (click != PopupButtonClick::CenterButtonClick) *s_remembered = {};
        callback(tag, click, popup);
    };
    return static_cast<bool>(
        Popups::Ask<PanelPopupUpgradeOffer>("UPGRADE_OFFER", answer, s_remembered->offer, isKnown));
}
