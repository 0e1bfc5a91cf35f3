#include "screens/frame/PanelPopupCurrencyInfo.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "screens/frame/PanelPopupCurrencyInfoObject.h"
#include "screens/team/PanelMenuItems.h"
#include "ui/framework/Badge.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupCurrencyInfo);

void PanelPopupCurrencyInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridCurrency, objBoostBadge, &PanelPopupCurrencyInfo::OnButton_Boosts);
}

/// Returns gold and cash, and those other currencies of which the player has some.
static std::vector<eCurrency> Held()
{
    using enum eCurrency;
    std::vector<eCurrency> held{Gold, Cash};
    for (eCurrency currency :
         {Respect, Hustle, MatchChips, Special, Special2, Special3, Special4, Special5, Special6, Currency1})
        if (PlayerData::Current().m_wallet.Balance(currency) > 0) held.push_back(currency);
    return held;
}

void PanelPopupCurrencyInfo::InitializePanel()
{
    PopUpBase::InitializePanel();
    untilDestroyed.Add(PlayerSaveData::OnChanged, this, [this](eSave) { Refresh(); });
}

void PanelPopupCurrencyInfo::ShowPopup() { Refresh(); }

void PanelPopupCurrencyInfo::Refresh()
{
    const std::vector<eCurrency> held = Held();
    auto rows = Rows::MakeRows<PanelPopupCurrencyInfoObject>(
        *gridCurrency, "03_UI_Assets/Prefabs/Popup/PanelPopupCurrencyInfoObject", held.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableItem(held[i]);
    gridCurrency->Reposition();
    objBoostBadge->Show(Badge::Dot(PlayerData::Current().m_inventory->GetOwnedCurrencyBoostCount()));
}

void PanelPopupCurrencyInfo::OnButton_Boosts()
{
    ClosePopup(true);
    PanelMenuItems::Show(0, nullptr, eItemsState::CURRENCY);
}
