#include "screens/store/PanelPopupSubscriptionInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "player/progress/PlayerProgressionData.h"
#include "screens/home/PanelPopupEula.h"
#include "shop/StoreDataItem.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupSubscriptionInfo);

void PanelPopupSubscriptionInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, buttonSubscribe, &PanelPopupSubscriptionInfo::OnButton_eula);
}

/// Shows the terms, which are the same for all subscriptions. Only the VIP pass adds a text of its own.
void PanelPopupSubscriptionInfo::ShowPopup(const StoreDataItem& product, const std::string& vipText)
{
    const SavedSubscription* bought = PlayerProgressionData::Subscription(product.m_ItemID);
    const bool isRunning = bought && bought->IsStoreSubscriptionValid;
    labelTitle->SetText(Texts::Get("k_SUBSCRIPTION_INFO_HEADER"));
    std::string terms = vipText.empty() ? "" : vipText + "\n\n";
    terms += isRunning ? Texts::Get("k_ANDROID_AFTER_SUBSCRIPTION_AUTO_RENEW") + "\n\n" +
                             Texts::Get("k_SUBSCRIPTION_CANCEL_INFO")
                       : Texts::Format("k_ANDROID_BEFORE_SUBSCRIPTION_AUTO_RENEW", product.m_SubscriptionDays);
    labelInfo->SetText(terms);
    buttonSubscribe->SetActive(!isRunning);
}

void PanelPopupSubscriptionInfo::OnButton_eula() { Popups::Open<PanelPopupEula>(); }
