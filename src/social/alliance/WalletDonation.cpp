/*
 * Keeps sums of treasury payments as texts in the alliance's attributes, and builds a sorted list
 * from them. A text has a part for credit and one for debit, split by "#", with fields split by
 * "|". Count adds a payment to m_own, publishes it and rebuilds the list; the rebuild compares
 * m_own with the published record by time and keeps the newer. No timer starts a new week: sums
 * from before its start are dropped when they are listed or added to.
 */
#include "social/alliance/WalletDonation.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "player/PlayerWallet.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static constexpr std::string_view ofStats = "stats_"; // the key of a member's record is this text and the user name
static constexpr const char* statsTag = "RefreshStats";

// --- One member's record

static int64_t* PartOf(DonationStats& stats, eCurrency currency)
{
    switch (currency) {
    case eCurrency::Gold:
        return &stats.m_gold;
    case eCurrency::Cash:
        return &stats.m_cash;
    case eCurrency::Hustle:
        return &stats.m_hustle;
    case eCurrency::MatchChips:
        return &stats.m_matchChips;
    case eCurrency::Respect:
        return &stats.m_versusCurrency;
    default:
        // There is no sum for other currencies, so UpdateTransaction then changes only the time.
        return nullptr;
    }
}

void DonationStats::UpdateTransaction(eCurrency currency, int64_t amt)
{
    timestamp = Backend::TimeInSeconds();
    if (int64_t* part = PartOf(*this, currency)) *part += amt;
}

int64_t DonationStats::GoldValue() const
{
    int64_t value = 0;
    for (const auto& [currency, amount] :
         {std::pair(eCurrency::Cash, m_cash), {eCurrency::Hustle, m_hustle}, {eCurrency::MatchChips, m_matchChips}})
        if (amount > 0) value += PlayerWallet::GetGoldAmount(amount, currency);
    return value;
}

// Serves both reading and writing, so the two can't disagree on the order of fields. Stored
// records rely on this order, so a new field belongs at the end.
static void PackFields(PackedText& f, DonationStats& stats)
{
    for (int64_t* part : {&stats.timestamp, &stats.m_gold, &stats.m_cash, &stats.m_hustle, &stats.m_matchChips,
                          &stats.m_versusCurrency})
        f(*part, 0);
}

std::string DonationStats::Pack() const
{
    PackedText fields("|");
    // PackFields needs sums that it can change, because it also reads into them, so this const
    // method hands it a copy.
    DonationStats stats = *this;
    PackFields(fields, stats);
    return fields.Text();
}

DonationStats DonationStats::Load(const std::string& data)
{
    PackedText fields(data, "|");
    DonationStats stats;
    PackFields(fields, stats);
    // a time in the future is replaced, or the record would count as this week's until then
    stats.timestamp = PastMoment(stats.timestamp).IfKnown();
    return stats;
}

WalletDonation WalletDonation::Load(const std::string& userName, const std::string& data)
{
    std::vector<std::string> parts = Text::Split(data, "#");
    // Guarantees both parts: an empty text, as for a member without a record, gives empty credit
    // and debit.
    parts.resize(2);
    return {Text::ToLower(userName), DonationStats::Load(parts[0]), DonationStats::Load(parts[1])};
}

// --- All members' records

/// Returns the start of the current donation week. Weeks are counted from the configured first one.
int64_t MemberDonationStats::WeekStartTimeStamp()
{
    const TREASURY& rules = GameVariables::Instance().Treasury;
    const int64_t start = rules.AllianceDonationStartTime, length = rules.AllianceDonationEndDurationInSecs;
    const int64_t since = Backend::TimeInSeconds() - start;
    // The integer division drops the part of the week that has passed. With a start of 1000 and a
    // length of 100, the time 1250 gives 1000 + 250 / 100 * 100 = 1200. Times before the start
    // give the start itself, and so does a length below 1, which would otherwise divide by zero.
    return length < 1 || since <= length ? start : start + since / length * length;
}

static int64_t TimeOf(const WalletDonation& donation)
{
    return std::max(donation.m_Credit.timestamp, donation.m_Debit.timestamp);
}

/// Returns the member's newest record, which may be stored under an earlier user name.
static WalletDonation NewestRecordOf(const QV_Account& member, const QV_Clan& clan)
{
    // An empty record with time 0 is the starting point, so a member without any stored text still
    // gets an entry in the list.
    WalletDonation newest = WalletDonation::Load(member.userName, "");
    for (const std::string& name : Text::Split(Text::ToLower(member.AllUserNames()), ",")) {
        const std::string& text = clan.customAttributes[std::string(ofStats) + name].Text();
        // The record gets the member's present name, whichever name it was stored under, so the
        // player's next write goes to the key of the present name.
        const WalletDonation known = WalletDonation::Load(member.userName, text);
        if (TimeOf(known) >= TimeOf(newest)) newest = known;
    }
    return newest;
}

void MemberDonationStats::RefreshStatsForAllClanMembers(const QV_Clan& clan)
{
    const int64_t week = WeekStartTimeStamp();
    m_MemberDonationList.clear();
    for (const auto& member : clan.members) {
        WalletDonation donation = NewestRecordOf(*member, clan);
        if (Backend::IsMatched(member->userName)) {
            // the player's last payment isn't in the servers' record, so it is sent again
            if (!m_telling && TimeOf(m_own) > TimeOf(donation)) WriteOwnRecord(clan);
            UseNewerRecord(donation);
            // The list shows the player's own record, so a payment counts at once, before the
            // servers have confirmed it.
            donation = m_own;
        }
        // Clears only the copy for the list; m_own and the stored text stay as they are.
        if (donation.m_Credit.timestamp < week) donation.m_Credit = {};
        m_MemberDonationList.push_back(std::move(donation));
    }
    // Members who are equal in both numbers keep the order that they have in the alliance.
    std::ranges::stable_sort(m_MemberDonationList, std::ranges::greater(), [](const WalletDonation& donation) {
        // GoldValue rounds up, so members with equal values are compared by the amounts
        const DonationStats& given = donation.m_Credit;
        // If 10 and 90 cash are both worth 1 gold, the pairs are (1, 10) and (1, 90), and the
        // second member comes first.
        return std::pair(given.GoldValue(), given.m_cash + given.m_hustle + given.m_matchChips);
    });
    MemberStatsRefreshed();
}

void MemberDonationStats::UseNewerRecord(const WalletDonation& known)
{
    if (TimeOf(known) >= TimeOf(m_own)) m_own = known;
    m_own.userName = known.userName; // the player's name may have changed
}

void MemberDonationStats::Count(const QV_Clan& clan, eCurrency currency, int64_t amount)
{
    // Starts from the newest published record, so that payments made on another device aren't
    // overwritten.
    UseNewerRecord(NewestRecordOf(*Backend::Instance()->player, clan));
    // Has to happen before the payment is added. UpdateTransaction renews the time, and last
    // week's sum would then pass as this week's.
    for (DonationStats* stats : {&m_own.m_Credit, &m_own.m_Debit})
        if (stats->timestamp < WeekStartTimeStamp()) *stats = {};
    // Both records hold positive sums: an amount of -40 adds 40 to the debit.
    if (amount > 0)
        m_own.m_Credit.UpdateTransaction(currency, amount);
    else
        m_own.m_Debit.UpdateTransaction(currency, -amount);
    // Written before the refresh, which sends the record again only while no write is open.
    WriteOwnRecord(clan);
    RefreshStatsForAllClanMembers(clan);
}

void MemberDonationStats::WriteOwnRecord(const QV_Clan& clan)
{
    clan.UpdateCustomAttributes(Json::Members{{std::string(ofStats) + m_own.userName, m_own.Pack()}},
                                m_telling.Begin(statsTag));
}

std::vector<std::string> MemberDonationStats::OldStats(const QV_Clan& clan)
{
    std::vector<std::string> old;
    for (const auto& [key, value] : clan.customAttributes.AllMembers()) {
        if (!key.starts_with(ofStats)) continue;
        const int64_t given = WalletDonation::Load({}, value.Text()).m_Credit.timestamp;
        // Only the time of the credit counts. A record with nothing but withdrawals has 0 there
        // and is kept as long as its member belongs to the alliance.
        const bool isOld = given != 0 && given < WeekStartTimeStamp();
        if (isOld || !clan.HasMember(key.substr(ofStats.size()))) old.push_back(key);
    }
    return old;
}
