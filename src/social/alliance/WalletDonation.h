// What each member has put into the alliance's treasury this week, and taken out of it. Each game publishes its own
// player's record among the alliance's attributes and reads all others there.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/Event.h"
#include "items/kinds/eCurrency.h"

#include <cstdint>
#include <string>
#include <vector>

class QV_Clan;

/// In one direction.
struct DonationStats
{
    int64_t timestamp = 0; // of the last one, in seconds since 1970; 0: none
    int64_t m_gold = 0, m_cash = 0, m_hustle = 0, m_matchChips = 0, m_versusCurrency = 0;

    void UpdateTransaction(eCurrency currency, int64_t amt);
    /// What cash, hustle and match chips are worth in gold.
    int64_t GoldValue() const;
    std::string Pack() const;
    static DonationStats Load(const std::string& data);
};

struct WalletDonation
{
    std::string userName; // in small letters
    DonationStats m_Credit, m_Debit;

    std::string Pack() const { return m_Credit.Pack() + "#" + m_Debit.Pack(); }
    static WalletDonation Load(const std::string& userName, const std::string& data);
};

class MemberDonationStats
{
public:
    [[clang::no_destroy]] static inline constinit Event<> MemberStatsRefreshed;

    /// Of all members, whoever has given most first.
    const std::vector<WalletDonation>& List() const { return m_MemberDonationList; }
    void RefreshStatsForAllClanMembers(const QV_Clan& clan);
    void Clear() { m_MemberDonationList.clear(), m_own = {}; }

    /// The player has given so much; less than 0 was taken for what he did. All members hear of it.
    void Count(const QV_Clan& clan, eCurrency currency, int64_t amount);
    /// Of earlier weeks, and of whoever has left.
    static std::vector<std::string> OldStats(const QV_Clan& clan);

private:
    static int64_t WeekStartTimeStamp();
    void TellOwn(const QV_Clan& clan);
    /// The alliance may know a newer one of the player's.
    void TakeNewer(const WalletDonation& known);

    std::vector<WalletDonation> m_MemberDonationList;
    WalletDonation m_own; // the newest, which the others may not have heard of yet
    OpenQuestion m_telling;
};
