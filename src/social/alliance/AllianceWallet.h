// The treasury of the player's alliance: members put money in, and the alliance's events are paid from it.
#pragma once

#include "backend/clans/HeldClanLock.h"
#include "backend/client/ReplyTag.h"
#include "engine/base/Connections.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"
#include "engine/scene/Routine.h"
#include "social/alliance/WalletDonation.h"

#include <functional>
#include <map>
#include <optional>
#include <string>

class AllianceWallet : public Tracked
{
public:
    using Price = std::map<eCurrency, int>;
    using WalletUpdateCallback = std::function<void(bool isDone)>;

    AllianceWallet();

    /// Returns the servers' name for the currency; empty if treasuries can't hold it.
    static std::string GetCurrencyString(eCurrency currency);
    /// Returns the treasury's last known balance of this currency; 0 if the player is in no alliance.
    static int64_t Balance(eCurrency currency);
    static int64_t GetCurrencyLimit(eCurrency currency);
    /// Returns the limit of the currency with this name of the servers; absent if treasuries can't hold it.
    static std::optional<int64_t> LimitOf(const std::string& currency);
    /// For screens that show the balance: asks the servers for it repeatedly while it runs, since other members change
    /// it, too.
    static Routine KeepBalanceUpdated();
    /// Returns the first currency of which the treasury has too little; None if it can pay.
    static eCurrency GetInsufficientCurrency(const Price& price);
    /// Returns the price as a text, for example "500 Cash".
    static std::string TextOf(const Price& price);

    /// Pays the whole price or nothing, and always calls back. A payment with a name in `once` is made only once,
    /// however often it is tried. `bought` are texts of the alliance's saved data that are written together with the
    /// payment.
    void AttemptDebit(const Price& price, WalletUpdateCallback callback, const std::string& once = {},
                      const OrderedMap<std::string, std::string>& bought = {});

    MemberDonationStats m_MemberDonationStats;

private:
    void ClearOldStats();

    OpenQuestion m_debiting;
    Price m_debit;          // the last requested payment
    std::string m_debitKey; // key of the last requested payment; empty once the servers have answered
    HeldClanLock m_cleaning;
    Connections m_listening;
};
