#include "screens/frame/PanelPopupCurrency.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "player/PlayerData.h"
#include "services/analytics/Reports.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"

LISTED_COMPONENT(PanelPopupCurrency);

void PanelPopupCurrency::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, priceCost);
    SKIPPED(f, currencyShort, currencyCost, shortByAmt, callbackOrigin);
}

void PanelPopupCurrency::ShowPopup(eCurrency currency, int cost, int64_t missing, const PlayerWallet::Answer& answer)
{
    currencyShort = currency;
    currencyCost = cost;
    shortByAmt = missing;
    callbackOrigin = answer;
    const std::string name = PanelMenuItemObject::GetTitle(eItemCategory::CURRENCY, static_cast<int>(currency), 0);
    labelTitle->SetText(Texts::Get("k_POP_ST_ERROR_FUNDS"));
    labelInfo->SetText(Texts::Format("k_POPUP_CURRENCY_CONVERSION_ALERT", missing, name));
    priceCost->Show(eCurrency::Gold, PlayerWallet::GetGoldAmount(missing, currency));
    // forgets the selected button, so that pressing Enter repeatedly doesn't spend gold
    MenuKeyboard::FrameMainButton();
}

static void ReportConversion(const char* type, eCurrency currency, int64_t amount)
{
    Reports::Record("Currency_Conversion", {{"type", type}, {"currency", currency}, {"amount", amount}});
}

/// Takes the gold, gives the currency that it buys, then takes the price. If there is too little gold, the player is
/// told.
static void Pay(eCurrency currency, int cost, int64_t missing, const PlayerWallet::Answer& answer)
{
    const char* sink = "LowCurrencyConverter";
    const int gold = PlayerWallet::GetGoldAmount(missing, currency);
    PlayerData::Current().m_wallet.AttemptDebit(eCurrency::Gold, gold, sink, [=](bool isPaid) {
        PlayerWallet& wallet = PlayerData::Current().m_wallet;
        if (isPaid) {
            ReportConversion("Sink", eCurrency::Gold, gold);
            wallet.AttemptCredit(currency, static_cast<int>(missing), sink);
            ReportConversion("Source", currency, missing);
        }
        if (isPaid) AudioManager::Instance().PlayAudio(eAudioSource::UI, "Purchased");
        answer(isPaid && wallet.AttemptDebit(currency, cost, sink));
    });
}

void PanelPopupCurrency::OnButton_Center()
{
    if (!StillHolds()) return ClosePopup(true);
    const eCurrency currency = currencyShort;
    const int cost = currencyCost;
    const int64_t missing = shortByAmt;
    const PlayerWallet::Answer answer = std::exchange(callbackOrigin, nullptr);
    ClosePopup(true);
    if (answer) Pay(currency, cost, missing, answer);
}

void PanelPopupCurrency::DestroyPanel()
{
    if (const PlayerWallet::Answer answer = std::exchange(callbackOrigin, nullptr)) answer(false);
    PopUpBase::DestroyPanel();
}
