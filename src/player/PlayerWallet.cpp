#include "player/PlayerWallet.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "player/save/PlayerSaveData.h"

#include <algorithm>

namespace {

struct Held
{
    eCurrency currency;
    int64_t WALLET_DATA::* initial;
    int64_t WALLET_DATA::* most;
};
constexpr Held held[] = {
    {eCurrency::Gold, &WALLET_DATA::GoldInitial, &WALLET_DATA::GoldMax},
    {eCurrency::Cash, &WALLET_DATA::CashInitial, &WALLET_DATA::CashMax},
    {eCurrency::Hustle, &WALLET_DATA::HustleInitial, &WALLET_DATA::HustleMax},
    {eCurrency::MatchChips, &WALLET_DATA::MatchChipsInitial, &WALLET_DATA::MatchChipsMax},
    {eCurrency::Respect, nullptr, &WALLET_DATA::RespectMax},
    {eCurrency::Special, nullptr, &WALLET_DATA::SpecialMax},
    {eCurrency::Special2, nullptr, &WALLET_DATA::Special2Max},
    {eCurrency::Special3, nullptr, &WALLET_DATA::Special3Max},
    {eCurrency::Special4, nullptr, &WALLET_DATA::Special4Max},
    {eCurrency::Special5, nullptr, &WALLET_DATA::Special5Max},
    {eCurrency::Special6, nullptr, &WALLET_DATA::Special6Max},
    {eCurrency::Currency1, nullptr, &WALLET_DATA::Currency1Max},
};
constexpr size_t heldAtFirst = 4; // when saves began to keep totals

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
    account.balance = std::min(before + amount, GetCurrencyLimit(currency));
    if (source != "Cheat") account.credited += amount;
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
    Changed(currency, -amount);
    return true;
}

void PlayerWallet::Changed(eCurrency currency, int64_t by)
{
    PlayerSaveData::MarkDirty(eSave::WALLET);
    OnCurrencyChangeEvent(currency, Balance(currency), by);
}

/// The first four by their balances and then their totals, as before there were others.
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
void PlayerWallet::LoadData(const std::string& data)
{
    if (!data.empty()) PackedText::Read(data, "|", *this);
}
