#include "player/PlayerWallet.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "items/ItemEvents.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"

#include <algorithm>
#include <limits>

namespace {

struct Held
{
    eCurrency currency;
    int64_t WALLET_DATA::* initial;
    int64_t WALLET_DATA::* most;
    int64_t WALLET_DATA::* perGold;
};
constexpr Held held[] = {
    {eCurrency::Gold, &WALLET_DATA::GoldInitial, &WALLET_DATA::GoldMax, nullptr},
    {eCurrency::Cash, &WALLET_DATA::CashInitial, &WALLET_DATA::CashMax, &WALLET_DATA::GoldToCash},
    {eCurrency::Hustle, &WALLET_DATA::HustleInitial, &WALLET_DATA::HustleMax, &WALLET_DATA::GoldToHustle},
    {eCurrency::MatchChips, &WALLET_DATA::MatchChipsInitial, &WALLET_DATA::MatchChipsMax,
     &WALLET_DATA::GoldToMatchChips},
    {eCurrency::Respect, nullptr, &WALLET_DATA::RespectMax, &WALLET_DATA::GoldToRespect},
    {eCurrency::Special, nullptr, &WALLET_DATA::SpecialMax, &WALLET_DATA::GoldToSpecial},
    {eCurrency::Special2, nullptr, &WALLET_DATA::Special2Max, &WALLET_DATA::GoldToSpecial2},
    {eCurrency::Special3, nullptr, &WALLET_DATA::Special3Max, &WALLET_DATA::GoldToSpecial3},
    {eCurrency::Special4, nullptr, &WALLET_DATA::Special4Max, &WALLET_DATA::GoldToSpecial4},
    {eCurrency::Special5, nullptr, &WALLET_DATA::Special5Max, &WALLET_DATA::GoldToSpecial5},
    {eCurrency::Special6, nullptr, &WALLET_DATA::Special6Max, &WALLET_DATA::GoldToSpecial6},
    {eCurrency::Currency1, nullptr, &WALLET_DATA::Currency1Max, &WALLET_DATA::GoldToCurrency1},
};
constexpr size_t heldAtFirst = 4; // number of currencies that the game had when saves began to contain totals

const WALLET_DATA& Balancing() { return GameVariables::Instance().PlayerWallet; }

}

size_t PlayerWallet::IndexOf(eCurrency currency)
{
    return static_cast<size_t>(std::ranges::find(held, currency, &Held::currency) - std::begin(held));
}

void PlayerWallet::Initialize()
{
    for (size_t i = 0; i < heldAtFirst; ++i)
        m_accounts[i].balance = m_accounts[i].credited = Balancing().*held[i].initial;
}

void PlayerWallet::RestartTotals()
{
    for (eCurrency currency : {eCurrency::Gold, eCurrency::Cash}) {
        Account& account = m_accounts[IndexOf(currency)];
        account.credited = account.balance;
        account.debited = 0;
    }
    PlayerSaveData::MarkDirty(eSave::WALLET);
}

int64_t PlayerWallet::GetCurrencyLimit(eCurrency currency)
{
    size_t index = IndexOf(currency);
    return index < std::size(held) ? Balancing().*held[index].most : 1;
}

bool PlayerWallet::GetCanCredit(eCurrency currency, int amount) const
{
    return IndexOf(currency) == std::size(held) || Balance(currency) + amount <= GetCurrencyLimit(currency);
}

bool PlayerWallet::AttemptCredit(eCurrency currency, int amount, const std::string& source)
{
    size_t index = IndexOf(currency);
    if (amount < 1 || index == std::size(held)) return false;
    Account& account = m_accounts[index];
    int64_t before = account.balance;
    // The bar above the menus counts up from the amount that it has shown last. If it hasn't shown this currency yet,
    // it begins with the amount before this change.
    lastSeen.try_emplace(currency, before);
    account.balance = std::max(before, std::min(before + amount, GetCurrencyLimit(currency)));
    if (source != "Cheat") account.credited += amount;
    ItemEvents::OnEarnItem({eItemCategory::CURRENCY, static_cast<int>(currency)}, amount);
    ItemEvents::OnMoneyMoved(currency, account.balance - before, source);
    Changed(currency, account.balance - before);
    return true;
}

bool PlayerWallet::AttemptDebit(eCurrency currency, int amount, const std::string& sink)
{
    if (amount == 0 || (currency == eCurrency::Reward && amount > 0)) return true;
    size_t index = IndexOf(currency);
    if (amount < 0 || index == std::size(held) || m_accounts[index].balance < amount) return false;
    m_accounts[index].balance -= amount;
    m_accounts[index].debited += amount;
    ItemEvents::OnUseItem({eItemCategory::CURRENCY, static_cast<int>(currency)}, amount);
    ItemEvents::OnMoneyMoved(currency, -amount, sink);
    Changed(currency, -amount);
    return true;
}

void PlayerWallet::AttemptDebit(eCurrency currency, int amount, const std::string& sink, const Answer& answer,
                                const Condition& stillHolds)
{
    if (stillHolds && !stillHolds()) return answer(false);
    bool isPaid = AttemptDebit(currency, amount, sink);
    bool canBeSold = IndexOf(currency) < std::size(held) && amount > 0;
    if (!isPaid && canBeSold && OnLowCurrencyEvent.Any())
        OnLowCurrencyEvent(currency, amount, amount - Balance(currency), answer, stillHolds);
    else
        answer(isPaid);
}

// --- The value of gold

static int64_t PerGold(size_t index)
{
    return index < std::size(held) && held[index].perGold ? std::max<int64_t>(Balancing().*held[index].perGold, 1) : 0;
}

int PlayerWallet::GetGoldAmount(int64_t amount, eCurrency currency)
{
    int64_t perGold = PerGold(IndexOf(currency));
    if (perGold == 0) return 1;
    int64_t gold = amount / perGold + (amount % perGold > 0 ? 1 : 0);
    return static_cast<int>(std::clamp<int64_t>(gold, 1, std::numeric_limits<int>::max()));
}

std::string PlayerWallet::GetMaxedString(eCurrency currency)
{
    bool isRare = currency == eCurrency::Gold || currency == eCurrency::MatchChips;
    return isRare ? "k_POP_CURRENCY_MAX_ALT" : "k_POP_CURRENCY_MAX";
}

void PlayerWallet::Changed(eCurrency currency, int64_t by)
{
    PlayerSaveData::MarkDirty(eSave::WALLET);
    Reports::Record("OnWalletUpdate",
                    {{"currency", currency}, {"type", by < 0 ? "Sink" : "Source"}, {"amount", std::abs(by)}});
    OnCurrencyChangeEvent(currency, Balance(currency), by);
}

/// Saves the balances of the first four currencies together, and then the totals of each currency. Later currencies,
/// which were added to the game after this format was made, have their balance beside their totals.
void PlayerWallet::Pack(PackedText& f)
{
    for (size_t i = 0; i < heldAtFirst; ++i) f(m_accounts[i].balance, 0);
    for (size_t i = 0; i < std::size(held); ++i) {
        if (i >= heldAtFirst) f(m_accounts[i].balance, 0);
        f(m_accounts[i].credited, 0);
        f(m_accounts[i].debited, 0);
    }
}

std::string PlayerWallet::Pack() const { return PackedText::Write("|", *this); }
bool PlayerWallet::LoadData(const std::string& data) { return data.empty() || PackedText::Read(data, "|", *this); }
