#include "screens/frame/CurrencyLimits.h"

#include "engine/data/Texts.h"
#include "fight/texts/GameNames.h"
#include "items/kinds/eCurrency.h"
#include "player/PlayerData.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <map>

/// Of each currency, all together.
static std::vector<eCurrency> TooMuch(const std::vector<RewardItem>& rewards)
{
    std::map<int, int> sums;
    for (const RewardItem& reward : rewards)
        if (reward.m_ItemCategory == eItemCategory::CURRENCY) sums[reward.m_subType1] += reward.m_quantity;
    std::vector<eCurrency> over;
    for (const auto& [currency, sum] : sums)
        if (!PlayerData::Current().m_wallet.GetCanCredit(static_cast<eCurrency>(currency), sum))
            over.push_back(static_cast<eCurrency>(currency));
    return over;
}

static void AskEach(std::vector<eCurrency> currencies, std::function<void()> then)
{
    if (currencies.empty()) return then();
    const eCurrency currency = currencies.back();
    currencies.pop_back();
    const std::string name = GameTexts::GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(currency), 0);
    auto answer = [currencies, then](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // it closes by itself
        popup->ClosePopup(true);
        if (click == PopupButtonClick::RightButtonClick) AskEach(currencies, then);
    };
    Popups::Ask<PanelPopupYesNo>("OVERFLOW", answer,
                                 PanelPopupYesNo::Question{.title = Texts::Format("k_POP_CURRENCY_MAX_TITLE", name),
                                                           .info = Texts::Get(PlayerWallet::GetMaxedString(currency)) +
                                                                   "\n" + Texts::Get("k_POP_CURRENCY_MAX_ASK")});
}

void CurrencyLimits::Ask(const std::vector<RewardItem>& rewards, std::function<void()> then)
{
    AskEach(TooMuch(rewards), std::move(then));
}
