/*
 * Lets the player put together a donation from two amounts: one in the treasury's currency and one
 * in gold. The buttons go through `Change`, which keeps each amount within its limits and
 * refreshes the labels. `Total` converts the gold and adds both up. On confirmation, the total and
 * the price in each currency go to the alliance manager.
 */
#include "screens/alliance/treasury/PanelPopupAllianceDonate.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "social/alliance/AllianceManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupAllianceDonate);

void PanelPopupAllianceDonate::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, DonateValueStr, DonationInGoldValueStr, TotalDonationValueStr, buttonDonate,
            &PanelPopupAllianceDonate::OnButton_Change, &PanelPopupAllianceDonate::OnButton_ChangeGold,
            &PanelPopupAllianceDonate::OnButton_Donate);
    SKIPPED(f, m_currency, DonationValue, DonationInGoldValue);
}

static std::string NameOf(eCurrency currency)
{
    return PanelMenuItemObject::GetTitle(eItemCategory::CURRENCY, static_cast<int>(currency), 0);
}

void PanelPopupAllianceDonate::ShowPopup(eCurrency currency)
{
    m_currency = currency;
    DonationValue = DonationInGoldValue = 0;
    labelTitle->SetText(Texts::Format("k_ALLIANCE_DONATE_TITLE", NameOf(currency)));
    UpdateDonationValue();
}

// Moves an amount by whole steps but stops at the limits. With a step of 100 and a balance of 250,
// three presses give 100, 200 and 250; one press down then gives 150, not 200.
void PanelPopupAllianceDonate::Change(int& value, int steps, eCurrency of)
{
    const TREASURY& rules = GameVariables::Instance().Treasury;
    // The limit holds for each amount on its own, and for gold before it is converted.
    const int64_t most = std::min<int64_t>(PlayerData::Current().m_wallet.Balance(of), rules.OneTimeDonationLimit);
    value = static_cast<int>(std::clamp<int64_t>(value + int64_t{steps} * rules.DonationStepLimit, 0, most));
    UpdateDonationValue();
}

void PanelPopupAllianceDonate::OnButton_Change(int steps) { Change(DonationValue, steps, m_currency); }
void PanelPopupAllianceDonate::OnButton_ChangeGold(int steps) { Change(DonationInGoldValue, steps, eCurrency::Gold); }

// The donation in the treasury's currency. With 500 cash, 3 gold and a `GoldToCash` of 200 it is
// 500 + 3 * 200 = 1100. A currency other than cash and hustle uses the rate for match chips.
int PanelPopupAllianceDonate::Total() const
{
    const WALLET_DATA& worth = GameVariables::Instance().PlayerWallet;
    const int64_t perGold = m_currency == eCurrency::Cash     ? worth.GoldToCash
                            : m_currency == eCurrency::Hustle ? worth.GoldToHustle
                                                              : worth.GoldToMatchChips;
    return DonationValue + static_cast<int>(DonationInGoldValue * perGold);
}

void PanelPopupAllianceDonate::UpdateDonationValue()
{
    DonateValueStr->SetText(Texts::Fill("{0:n0}", DonationValue));
    DonationInGoldValueStr->SetText(Texts::Fill("{0:n0}", DonationInGoldValue));
    TotalDonationValueStr->SetText(Texts::Format("k_ALLIANCE_DONATE_TOTAL", Total(), NameOf(m_currency)));
    // Also keeps the player from sending an empty donation.
    buttonDonate->SetEnabled(Total() > 0);
}

void PanelPopupAllianceDonate::OnButton_Donate()
{
    // The price is what leaves the player's wallet, unlike the total: 500 cash and 3 gold in the
    // example at `Total`. An amount of 0 gets no entry.
    AllianceWallet::Price price;
    if (DonationValue > 0) price[m_currency] = DonationValue;
    if (DonationInGoldValue > 0) price[eCurrency::Gold] = DonationInGoldValue;
    const int total = Total();
    ClosePopup(true);
    AllianceManager::Instance()->Donate(m_currency, total, price);
}
