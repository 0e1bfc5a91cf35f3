// What the player has of each currency. All credits and debits go through here; the save keeps it.
#pragma once

#include "engine/base/Event.h"
#include "items/kinds/eCurrency.h"

#include <array>
#include <cstdint>
#include <string>

class PackedText;

// At rest: conversions between currencies, the offer to buy what is missing, and the copy at the server.
class PlayerWallet
{
public:
    /// The currency, its new balance and by how much it changed.
    static inline auto& OnCurrencyChangeEvent = *new Event<eCurrency, int64_t, int64_t>;

    /// For a new player: what the balancing says.
    void Initialize();

    int64_t Balance(eCurrency currency) const
    {
        return m_accounts[IndexOf(currency)].balance;
    } // 0 for what it can't hold
    int64_t Gold() const { return Balance(eCurrency::Gold); }
    int64_t Cash() const { return Balance(eCurrency::Cash); }
    static int64_t GetCurrencyLimit(eCurrency currency);
    bool GetCanCredit(eCurrency currency, int amount) const;

    /// What goes beyond the limit is lost. False for nothing, and for what it can't hold.
    bool AttemptCredit(eCurrency currency, int amount, const std::string& source);
    /// False, and nothing is taken, where there isn't enough.
    bool AttemptDebit(eCurrency currency, int amount, const std::string& sink);

    std::string Pack() const;
    /// An older text leaves later currencies as they are.
    void LoadData(const std::string& data);
    void Pack(PackedText& f);

private:
    struct Account
    {
        int64_t balance = 0;
        int64_t credited = 0; // in all
        int64_t debited = 0;
    };
    static size_t IndexOf(eCurrency currency);
    void Changed(eCurrency currency, int64_t by);

    std::array<Account, 13> m_accounts; // the last one is of what it can't hold
};
