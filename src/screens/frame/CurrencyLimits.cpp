#include "screens/frame/CurrencyLimits.h"

#include "engine/data/Texts.h"
#include "fight/texts/GameNames.h"
#include "items/kinds/eCurrency.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <map>

/// A currency that would exceed its limit, and how much of it the rewards contain.
using Surplus = std::pair<eCurrency, int>;

/// Returns the currencies that would exceed their limit. All rewards of a currency are added up, with what a boost and
/// talents add.
static std::vector<Surplus> TooMuch(const std::vector<RewardItem>& rewards)
{
    std::map<int, int> sums;
    for (const RewardItem& reward : rewards)
        if (reward.m_ItemCategory == eItemCategory::CURRENCY)
            sums[reward.m_subType1] += RewardAnalyser::WithBonuses(ItemInfo(reward));
    std::vector<Surplus> over;
    for (const auto& [currency, sum] : sums)
        if (!PlayerData::Current().m_wallet.GetCanCredit(static_cast<eCurrency>(currency), sum))
            over.emplace_back(static_cast<eCurrency>(currency), sum);
    return over;
}

static void WarnOfEachLimit(std::vector<Surplus> currencies, std::function<void()> then)
{
    if (currencies.empty()) return then();
    const auto [currency, amount] = currencies.back();
    currencies.pop_back();
    const std::string name = GameTexts::GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(currency), 0);
    auto answer = [currencies, then, currency = currency, amount = amount](const std::string&, PopupButtonClick click,
                                                                           PopUpBase* popup) {
        Reports::Record(
            "OnCurrencyOverflow",
            {{"isClaimed", click == PopupButtonClick::RightButtonClick}, {"currency", currency}, {"amount", amount}});
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        if (click == PopupButtonClick::RightButtonClick) WarnOfEachLimit(currencies, then);
        popup->ClosePopup(true); // closes this question; the next one, if any, is open already
    };
    Popups::Ask<PanelPopupYesNo>("OVERFLOW", answer,
                                 PanelPopupYesNo::Question{.title = Texts::Format("k_POP_CURRENCY_MAX_TITLE", name),
                                                           .info = Texts::Get(PlayerWallet::GetMaxedString(currency)) +
                                                                   "\n" + Texts::Get("k_POP_CURRENCY_MAX_ASK")});
}

void CurrencyLimits::WarnOfLimits(const std::vector<RewardItem>& rewards, std::function<void()> then)
{
    WarnOfEachLimit(TooMuch(rewards), std::move(then));
}
