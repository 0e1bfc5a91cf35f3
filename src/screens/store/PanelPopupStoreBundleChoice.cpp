#include "screens/store/PanelPopupStoreBundleChoice.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/store/PanelMenuStoreGroupObject.h"
#include "shop/Till.h"

LISTED_COMPONENT(PanelPopupStoreBundleChoice);

void PanelPopupStoreBundleChoice::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, scrollItems, groupItems);
}

void PanelPopupStoreBundleChoice::ShowPopup(const std::string& title, const std::vector<StoreDataItem>& products)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelTitle->SetText(title);
    groupItems->EnableGroup("", products);
    scrollItems->ResetPosition();
    // One of them is all that he gets
    untilDestroyed.Add(Till::OnStoreItemPurchaseSuccessEvent, this, [this, products](const StoreDataItem& bought, int) {
        if (std::ranges::count(products, bought.m_ItemID, &StoreDataItem::m_ItemID) > 0) ClosePopup(true);
    });
}
