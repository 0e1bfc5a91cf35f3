/*
 * Reads the treasury of the player's alliance, pays from it, and keeps the statistics of what
 * members gave and spent. A table links each supported currency to its key and limit, and the
 * balance, limit and payment methods all go through it. The constructor connects the statistics to
 * events: finished donations are added, new lists of members refresh them, and leaving clears
 * them. AttemptDebit allows one payment at a time and books it once the servers confirm it.
 */
#include "social/alliance/AllianceWallet.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "fight/texts/GameNames.h"
#include "online/KeptRequests.h"
#include "services/platform/Device.h"
#include "social/alliance/AllianceManager.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

// --- The balance

/// A currency in the treasury: its key at the servers, and the limit of a player's wallet that also applies here. Some
/// currencies use the limit of another one.
struct TreasuryAccount
{
    eCurrency currency;
    const char* key;
    // A pointer to the member, not a value, so the limit is read from the current balancing data
    // at each call.
    int64_t WALLET_DATA::* most;
};
static constexpr TreasuryAccount accounts[] = {
    {eCurrency::Gold, "currency_1", &WALLET_DATA::GoldMax},
    {eCurrency::Cash, "currency_2", &WALLET_DATA::CashMax},
    {eCurrency::Hustle, "currency_3", &WALLET_DATA::LoyaltyMax},
    {eCurrency::MatchChips, "currency_4", &WALLET_DATA::RespectMax},
    {eCurrency::Respect, "currency_5", &WALLET_DATA::RespectMax},
};

static const TreasuryAccount* AccountOf(eCurrency currency)
{
    const auto* account = std::ranges::find(accounts, currency, &TreasuryAccount::currency);
    // Null tells the callers that treasuries can't hold the currency, and each of them turns it
    // into its own empty result.
    return account == std::end(accounts) ? nullptr : account;
}

std::string AllianceWallet::GetCurrencyString(eCurrency currency)
{
    const TreasuryAccount* account = AccountOf(currency);
    return account ? account->key : "";
}

int64_t AllianceWallet::Balance(eCurrency currency)
{
    const auto clan = AllianceManager::MyClan();
    return clan ? static_cast<int64_t>(clan->wallet.GetValue(GetCurrencyString(currency))) : 0;
}

int64_t AllianceWallet::GetCurrencyLimit(eCurrency currency)
{
    const TreasuryAccount* account = AccountOf(currency);
    return account ? GameVariables::Instance().PlayerWallet.*account->most : 0;
}

std::optional<int64_t> AllianceWallet::LimitOf(const std::string& currency)
{
    // `currency` is a std::string, so this compares the characters with `key`, not the pointers.
    const auto* account = std::ranges::find(accounts, currency, &TreasuryAccount::key);
    return account == std::end(accounts) ? std::nullopt : std::optional(GetCurrencyLimit(account->currency));
}

Routine AllianceWallet::KeepBalanceUpdated()
{
    constexpr float pause = 10.0f;
    // The alliance is fetched again after each pause, so the loop ends when the player has left
    // and follows them into a new one. The answer isn't waited for; the ten seconds run from the
    // request.
    while (const auto clan = AllianceManager::MyClan()) {
        Backend::Instance()->clanData.FetchClanWallet(clan, {});
        co_await Seconds(pause);
    }
}

eCurrency AllianceWallet::GetInsufficientCurrency(const Price& price)
{
    // A balance equal to the price is enough. For 300 Gold and 500 Cash, a treasury with 400 Gold
    // and 200 Cash lacks Cash. If several are short, the order of eCurrency decides, because Price
    // is a sorted map.
    const auto isShort = [](const auto& part) { return part.second > Balance(part.first); };
    const auto missing = std::ranges::find_if(price, isShort);
    return missing == price.end() ? eCurrency::None : missing->first;
}

std::string AllianceWallet::TextOf(const Price& price)
{
    std::vector<std::string> parts;
    for (const auto& [currency, amount] : price)
        parts.push_back(Texts::Fill("{0:n0} {1}", amount,
                                    GameTexts::GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(currency), 0)));
    // An empty price is shown as free, not as an empty text.
    return parts.empty() ? Texts::Get("k_BATTLEGROUP_FREE") : Texts::Listed(parts);
}

// --- Payments

AllianceWallet::AllianceWallet()
{
    m_listening.Add(
        KeptRequests::OnAnswered, this, [this](const KeptRequest& request, const KeptRequests::Answer& answer) {
            // This event reports all kinds of kept requests, so everything but finished donations
            // to the present alliance is skipped. Without the comparison of ids, a late answer
            // would credit the player in an alliance they joined afterwards.
            const auto clan = AllianceManager::MyClan();
            const bool isGiven =
                request.kind == KeptRequest::Kind::Donation && answer.outcome == KeptRequests::Outcome::Done;
            // id of the alliance that got the payment; the player may be in another one by now
            const auto asked = request.what.find("clan");
            if (!clan || !isGiven || asked == request.what.end() || asked->second != clan->id) return;
            // The amount is stored under the currency's key: "500" under "currency_2" counts as
            // 500 Cash. A text that isn't a number counts as 0.
            for (const TreasuryAccount& account : accounts)
                if (const auto given = request.what.find(account.key); given != request.what.end())
                    m_MemberDonationStats.Count(*clan, account.currency, Text::ToInt64(given->second).value_or(0));
        });

    const auto refresh = [this](const std::shared_ptr<QV_Clan>& clan, Message) {
        // The events can concern other alliances, whose members must not get into these
        // statistics.
        if (clan && clan == AllianceManager::MyClan()) m_MemberDonationStats.RefreshStatsForAllClanMembers(*clan);
    };
    m_listening.Add(Backend::OnClanListMembersSuccessEvent, this, refresh);
    m_listening.Add(Backend::OnClanUpdateSuccessEvent, this, refresh);
    m_listening.Add(Backend::OnDeleteClanAttributesSuccessEvent, this, refresh);
    // Ends the lock that ClearOldStats took, now that the outdated records are deleted.
    m_listening.Add(Backend::OnDeleteClanAttributesSuccessEvent, this,
                    [this](const std::shared_ptr<QV_Clan>&, Message) { m_cleaning.Release(); });
    m_listening.Add(Backend::OnClanListMembersSuccessEvent, this,
                    [this](const std::shared_ptr<QV_Clan>& clan, Message) {
                        if (clan && clan == AllianceManager::MyClan()) ClearOldStats();
                    });
    m_listening.Add(Backend::OnPlayerLeftClanEvent, this,
                    [this](Message, Message, Message) { m_MemberDonationStats.Clear(); });
}

void AllianceWallet::AttemptDebit(const Price& price, WalletUpdateCallback callback, const std::string& once,
                                  const OrderedMap<std::string, std::string>& bought)
{
    OrderedMap<std::string, double> currencies;
    // Amounts of 0 or less are left out. A currency that treasuries can't hold ends up under the
    // empty name, which makes `canPay` false, so the whole payment is refused and not just that
    // part.
    for (const auto& [currency, amount] : price)
        if (amount > 0) currencies[GetCurrencyString(currency)] = amount;
    // a payment with a name in `once` may already have been made, so the treasury needn't have enough any more
    const bool isCovered = !once.empty() || GetInsufficientCurrency(price) == eCurrency::None;
    const bool canPay = AllianceManager::MyClan() && !currencies.contains("") && isCovered;
    // `m_debit` and `m_debitKey` describe a single payment, so a second one is refused while the
    // first awaits its answer.
    if (!canPay || m_debiting) return callback(false);
    // Nothing is left to pay, so it counts as done without asking the servers. The player must
    // still be in an alliance, since `canPay` was checked before.
    if (currencies.empty()) return callback(true);
    // If 500 Cash got no answer, the key is still there and a new try for 500 Cash uses it again.
    // A try for 600 Cash is another payment and gets a new key.
    if (!once.empty())
        m_debitKey = once;
    else if (m_debitKey.empty() || price != m_debit)
        m_debitKey = Device::NewId();
    m_debit = price;
    // Both a refusal and a missing answer end in `end(false)`. This flag tells them apart, because
    // only a refusal proves that nothing was paid.
    const auto isRefused = std::make_shared<bool>(false);
    const auto end = Bind(this, [this, isRefused, callback = std::move(callback)](bool isDone) {
        // Closed before `callback` runs, so that the callback can start the next payment.
        m_debiting.End();
        // if no answer came, the payment may have been made; the key is kept for the next attempt, so that the treasury
        // doesn't pay twice
        if (isDone || *isRefused) m_debitKey.clear();
        const auto clan = AllianceManager::MyClan();
        // Spending is booked as a negative donation of this player: paying 500 Cash counts -500.
        if (isDone && clan)
            for (const auto& [currency, amount] : m_debit) m_MemberDonationStats.Count(*clan, currency, -amount);
        callback(isDone);
    });
    const ReplyTag tag =
        ReplyTag("TREASURY")
            .Either(
                Backend::OnClanWalletDebitSuccessEvent, [end](const auto&) { end(true); }, [end] { end(false); })
            .When(Backend::OnClanWalletDebitFailureEvent, [isRefused](int, Message) { *isRefused = true; });
    Backend::Instance()->clanData.DebitClanWallet(currencies, m_debiting.Begin(tag), m_debitKey, bought);
}

/// Deletes outdated records for all members. A lock makes sure that only one game does it.
void AllianceWallet::ClearOldStats()
{
    const auto clan = AllianceManager::MyClan();
    const bool mayChange = clan && Backend::Instance()->player->LeadsClan();
    // Without outdated records no lock is taken, so most lists of members cause no further
    // request.
    if (!mayChange || m_cleaning.IsAsked() || MemberDonationStats::OldStats(*clan).empty()) return;
    constexpr int64_t seconds = 30;
    m_cleaning = HeldClanLock("UPDATE_STATS", seconds, [clan](const HeldClanLock::Answer& answer) {
        // Time has passed since the lock was requested, so the alliance is compared again and the
        // records are collected anew.
        if (answer.result == HeldClanLock::Result::Held && clan == AllianceManager::MyClan())
            clan->DeleteCustomAttributes(MemberDonationStats::OldStats(*clan), "RefreshStats");
    });
}
