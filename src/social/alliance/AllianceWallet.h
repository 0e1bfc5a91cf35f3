// The treasury of the player's alliance: members put money in, and its events are paid out of it.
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
#include <string>

class AllianceWallet : public Tracked
{
public:
    using Price = std::map<eCurrency, int>;
    using WalletUpdateCallback = std::function<void(bool isDone)>;

    AllianceWallet();

    /// By which the servers know it. Empty for one that a treasury can't hold.
    static std::string GetCurrencyString(eCurrency currency);
    /// What is in it, as far as this game has heard; nothing without an alliance.
    static int64_t Balance(eCurrency currency);
    static int64_t GetCurrencyLimit(eCurrency currency);
    /// For whoever shows it: as long as it runs, the servers are asked again and again, since others give and take,
    /// too.
    static Routine Follow();
    /// The first that it can't cover; None where it covers all.
    static eCurrency GetInsufficientCurrency(const Price& price);
    /// "500 Cash"
    static std::string TextOf(const Price& price);

    /// All of it or nothing. The answer always comes. What has a name of its own is paid once, however often it is
    /// asked. What is bought may be among the texts that members share: then they are written in the same moment.
    void AttemptDebit(const Price& price, WalletUpdateCallback callback, const std::string& once = {},
                      const OrderedMap<std::string, std::string>& bought = {});

    MemberDonationStats m_MemberDonationStats;

private:
    void ClearOldStats();

    OpenQuestion m_debiting;
    Price m_debit;          // asked for last
    std::string m_debitKey; // empty once it has an answer
    HeldClanLock m_cleaning;
    Connections m_listening;
};
