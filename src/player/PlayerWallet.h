// The player's balances in all currencies. All payments to and from the player go through here; the save keeps them.
#pragma once

#include "core/data/PackedRecord.h"
#include "engine/base/Event.h"
#include "items/kinds/eCurrency.h"

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <string>

class PackedText;

/// An amount of a currency, usually a price.
struct Currency
{
    eCurrency Type = eCurrency::None;
    float Amount = 0.0f;

    bool Valid() const { return Type != eCurrency::None && Amount >= 1.0f && Amount < 2147483648.0f; }
    bool operator==(const Currency&) const = default;
};

class PlayerWallet : public PackedRecord
{
public:
    using Answer = std::function<void(bool isPaid)>;
    /// Whether the thing to be paid for is still available. Empty: always.
    using Condition = std::function<bool()>;

    /// Raised when a balance has changed; passes the currency, its new balance, and the change.
    [[clang::no_destroy]] static inline constinit Event<eCurrency, int64_t, int64_t> OnCurrencyChangeEvent;
    /// Raised when the player can't pay a price; passes the currency, the price, and the missing amount. A listener may
    /// sell the player the rest while the condition holds, and must call the answer.
    [[clang::no_destroy]] static inline constinit Event<eCurrency, int, int64_t, const Answer&, const Condition&>
        OnLowCurrencyEvent;

    /// Gives a new player the money with which everybody begins, by the balancing tables.
    void Initialize();
    /// Restarts the totals of money earned and spent: the current gold and cash count as everything that the player has
    /// ever earned, and nothing as spent.
    void RestartTotals();

    /// The balance of the currency; 0 if the wallet can't hold it.
    int64_t Balance(eCurrency currency) const { return m_accounts[IndexOf(currency)].balance; }
    int64_t Gold() const { return Balance(eCurrency::Gold); }
    int64_t Cash() const { return Balance(eCurrency::Cash); }
    int64_t TotalCredited(eCurrency currency) const { return m_accounts[IndexOf(currency)].credited; }
    static int64_t GetCurrencyLimit(eCurrency currency);
    bool GetCanCredit(eCurrency currency, int amount) const;

    /// Adds the amount to the balance; what exceeds the limit is lost. Returns false if the amount is 0 or the wallet
    /// can't hold the currency.
    bool AttemptCredit(eCurrency currency, int amount, const std::string& source);
    /// Takes the amount from the balance. Returns false and takes nothing if the balance is too low.
    bool AttemptDebit(eCurrency currency, int amount, const std::string& sink);
    /// Takes the amount for a purchase on a screen. If the balance is too low, the player may buy the missing amount.
    /// `answer` is always called. Nothing is taken if the condition no longer holds.
    void AttemptDebit(eCurrency currency, int amount, const std::string& sink, const Answer& answer,
                      const Condition& stillHolds = {});

    /// Returns the price in gold for an amount of another currency, at least 1.
    static int GetGoldAmount(int64_t amount, eCurrency currency);
    /// Returns the key of the text that tells why the player can't hold more of the currency.
    static std::string GetMaxedString(eCurrency currency);

    /// The balances that the bar above the menus has shown last; after a fight, it counts up from there.
    std::map<eCurrency, int64_t> lastSeen;

    std::string Pack() const;
    /// Reads the saved balances. Currencies that are missing in older saves keep their balance. Returns false if some
    /// of the text was invalid.
    bool LoadData(const std::string& data);
    void Pack(PackedText& f);

private:
    struct Account
    {
        int64_t balance = 0;
        int64_t credited = 0; // everything that the player has ever received of the currency
        int64_t debited = 0;
    };
    static size_t IndexOf(eCurrency currency);
    void Changed(eCurrency currency, int64_t by);

    // one account for each currency; the last one stands for all that the wallet can't hold
    std::array<Account, 13> m_accounts;
};
