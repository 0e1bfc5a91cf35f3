#include "screens/store/PanelPopupStoreChainedOffers.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "screens/store/PanelChainedOfferObject.h"
#include "screens/store/StoreWords.h"
#include "shop/StoreDataManager.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupStoreChainedOffers);

void PanelPopupStoreChainedOffers::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, labelTimer, scrollGroups, objGroups);
    SKIPPED(f, _itemStore, m_taken);
}

void PanelPopupStoreChainedOffers::ShowPopup(const StoreDataItem& chain)
{
    _itemStore = chain;
    labelTitle->SetText(StoreWords::TitleOf(chain));
    labelInfo->SetText(Texts::Get("k_CHAINED_OFFER_INFO"));
    const std::optional<int64_t> left = chain.CurrentSale().Countdown();
    const bool returns = chain.m_PurchaseLimitDurationHrs > 0;
    labelTimer->Object().SetActive(left || returns);
    if (left || returns)
        labelTimer->Show(left ? GameManager::TimeInSeconds() + *left : chain.CurrentLimitId(),
                         [this] { ClosePopup(true); });
    LoadItems();
    untilDestroyed.Add(PlayerSaveData::OnChanged, this, [this](eSave) { LoadItems(); });
}

void PanelPopupStoreChainedOffers::LoadItems()
{
    const std::vector<ChainedOfferData>& steps = _itemStore.m_chainedOfferItemDataList;
    const auto count = static_cast<int>(steps.size());
    const int taken = count - _itemStore.PurchasesLeft().value_or(0);
    const bool hasTakenOne = m_taken >= 0 && taken > m_taken;
    if (taken == std::exchange(m_taken, taken)) return;
    auto cards = Rows::MakeRows<PanelChainedOfferObject>(
        *objGroups, "03_UI_Assets/Prefabs/Menu/PanelChainedOfferObject", steps.size());
    for (int i = 0; i < static_cast<int>(cards.size()); ++i) {
        const auto place = static_cast<size_t>(i);
        const StoreDataItem* step = StoreDataManager::Current().GetStoreDataItem(steps[place].m_BundleID);
        if (!step) continue;
        cards[place]->EnableItem(*step, i, taken, count);
        cards[place]->ShowPictures(steps[place]);
    }
    objGroups->Reposition();
    if (hasTakenOne && std::cmp_less_equal(taken, cards.size())) cards[static_cast<size_t>(taken - 1)]->Stamp();
    ShowStep(taken);
}

/// Scrolls to a part of the offer, so that the part before it is visible, too.
void PanelPopupStoreChainedOffers::ShowStep(int step)
{
    constexpr int inView = 4;
    const auto count = static_cast<int>(_itemStore.m_chainedOfferItemDataList.size());
    scrollGroups->InvalidateBounds();
    if (count <= inView) return scrollGroups->ResetPosition();
    const float progress = static_cast<float>(step - 1) / static_cast<float>(count - inView);
    scrollGroups->SetProgress({std::clamp(progress, 0.0f, 1.0f), 0.0f});
}
