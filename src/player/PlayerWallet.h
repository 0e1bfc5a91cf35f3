// What the player has of each currency. All credits and debits go through here; the save keeps it.
#pragma once

#include "engine/base/Event.h"
#include "items/kinds/eCurrency.h"

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <string>

class PackedText;

/// A price.
struct Currency
{
    eCurrency Type = eCurrency::None;
    float Amount = 0.0f;

    bool Valid() const { return Type != eCurrency::None && Amount >= 1.0f && Amount < 2147483648.0f; }
    bool operator==(const Currency&) const = default;
};

class PlayerWallet
{
public:
    using Answer = std::function<void(bool isPaid)>;
    /// Whether what somebody pays for is still to be had. None: always.
    using Condition = std::function<bool()>;

    /// The currency, its new balance and by how much it changed.
    [[clang::no_destroy]] static inline constinit Event<eCurrency, int64_t, int64_t> OnCurrencyChangeEvent;
    /// Somebody wants to pay more than there is: the currency, the price and what is missing. Whoever listens may sell
    /// him the rest while the condition holds, and answers.
    [[clang::no_destroy]] static inline constinit Event<eCurrency, int, int64_t, const Answer&, const Condition&>
        OnLowCurrencyEvent;

    /// For a new player: what the balancing says.
    void Initialize();
    /// What he has of gold and cash now counts as all that he ever got, and nothing as spent.
    void RestartTotals();

    /// 0 for what it can't hold.
    int64_t Balance(eCurrency currency) const { return m_accounts[IndexOf(currency)].balance; }
    int64_t Gold() const { return Balance(eCurrency::Gold); }
    int64_t Cash() const { return Balance(eCurrency::Cash); }
    int64_t EverGot(eCurrency currency) const { return m_accounts[IndexOf(currency)].credited; }
    static int64_t GetCurrencyLimit(eCurrency currency);
    bool GetCanCredit(eCurrency currency, int amount) const;

    /// What goes beyond the limit is lost. False for nothing, and for what it can't hold.
    bool AttemptCredit(eCurrency currency, int amount, const std::string& source);
    /// False, and nothing is taken, where there isn't enough.
    bool AttemptDebit(eCurrency currency, int amount, const std::string& sink);
    /// The same for a player at a till: what he lacks is offered to him. The answer always comes, and nothing is taken
    /// once the condition doesn't hold any more.
    void AttemptDebit(eCurrency currency, int amount, const std::string& sink, const Answer& answer,
                      const Condition& stillHolds = {});

    /// The gold for that much of another currency, at least 1.
    static int GetGoldAmount(int64_t amount, eCurrency currency);
    /// The key of the text that says why no more can be taken.
    static std::string GetMaxedString(eCurrency currency);

    /// What the bar above the menus last told him: after a fight it goes on from there.
    std::map<eCurrency, int64_t> lastSeen;

    std::string Pack() const;
    /// An older text leaves later currencies as they are. False where some of it made no sense.
    bool LoadData(const std::string& data);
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
