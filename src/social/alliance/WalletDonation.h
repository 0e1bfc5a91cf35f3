// What each member has put into the alliance's treasury this week, and taken out. Each game publishes its own player's
// record among the alliance's attributes, and reads those of the others there.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/Event.h"
#include "items/kinds/eCurrency.h"

#include <cstdint>
#include <string>
#include <vector>

class QV_Clan;

/// The sums of what a member has put into the treasury, or of what they have taken out.
struct DonationStats
{
    int64_t timestamp = 0; // time of the last payment, in seconds since 1970; 0: none
    int64_t m_gold = 0, m_cash = 0, m_hustle = 0, m_matchChips = 0, m_versusCurrency = 0;

    void UpdateTransaction(eCurrency currency, int64_t amt);
    /// Returns the value in gold of all amounts together, which are in the currencies cash, hustle and match chips.
    int64_t GoldValue() const;
    std::string Pack() const;
    static DonationStats Load(const std::string& data);
};

struct WalletDonation
{
    std::string userName; // the member's user name, in lower case
    DonationStats m_Credit, m_Debit;

    std::string Pack() const { return m_Credit.Pack() + "#" + m_Debit.Pack(); }
    static WalletDonation Load(const std::string& userName, const std::string& data);
};

class MemberDonationStats
{
public:
    [[clang::no_destroy]] static inline constinit Event<> MemberStatsRefreshed;

    /// Returns the records of all members, the most generous first.
    const std::vector<WalletDonation>& List() const { return m_MemberDonationList; }
    void RefreshStatsForAllClanMembers(const QV_Clan& clan);
    void Clear() { m_MemberDonationList.clear(), m_own = {}; }

    /// Counts a payment of the player and publishes it. A negative amount was taken out of the treasury for something
    /// that the player did.
    void Count(const QV_Clan& clan, eCurrency currency, int64_t amount);
    /// Returns the names under which the alliance stores records of earlier weeks, and of players who have left.
    static std::vector<std::string> OldStats(const QV_Clan& clan);

private:
    static int64_t WeekStartTimeStamp();
    void WriteOwnRecord(const QV_Clan& clan);
    /// Takes over the alliance's record of the player, if it is newer.
    void UseNewerRecord(const WalletDonation& known);

    std::vector<WalletDonation> m_MemberDonationList;
    WalletDonation m_own; // the player's own record, which may be newer than the published one
    OpenQuestion m_telling;
};
