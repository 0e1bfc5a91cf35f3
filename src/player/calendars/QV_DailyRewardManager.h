// One calendar of daily rewards: which reward comes next, and from when on. Calendars with dates give one a day, and
// what is missed isn't made up for; all others give one after another, and begin again for who stays away too long.
#pragma once

#include "player/calendars/Beginning.h"
#include "player/calendars/DailyRewardTables.h"

#include <optional>
#include <utility>

class QV_DailyRewardManager
{
public:
    /// How far he had come, once he had taken something.
    struct Progress
    {
        std::string setKey;     // of the one in which he took something
        int64_t ends = 0;       // when that one does
        int claimed = 0;        // in that set
        int64_t nextUnlock = 0; // when the next one comes
        int64_t nextDay = 0;    // the same by his own clock, wherever he is then; 0 without dates, or in older saves
        void Describe(Fields& f);
    };

    /// A calendar that belongs to a player begins when he does, whatever its dates are. Some are for groups of players.
    QV_DailyRewardManager(QV_DailyRewards::QV_RewardData rewards, bool beginsWithPlayer, std::string group = {})
        : m_RewardData(std::move(rewards)), m_beginsWithPlayer(beginsWithPlayer), m_group(std::move(group))
    {}

    /// For a calendar that begins with its player.
    void Begin(int64_t now);
    /// The servers tell the time: whoever stays away from now on has missed what was to come.
    void TrustClock() { m_isToBeSaved |= m_beginsWithPlayer && !std::exchange(m_begun.isSure, true); }
    /// What he can take now; absent where he has to wait, or nothing runs.
    std::optional<RewardItem> CurrentReward(int64_t now);
    /// No two claims have the same: it tells how far the player had come before, and when.
    std::string KeyOfNext() const;
    /// The player has taken today's reward.
    void ClaimReward(int64_t now);

    /// Of the set that runs; empty without one.
    const std::vector<QV_DailyRewards::QV_RawRewardData>& RewardsList(int64_t now);
    int ClaimedCount() const { return m_progress.claimed; }
    /// How many rewards of that list he can have before it ends, those that he took included.
    int ReachableCount(int64_t now);
    /// Until the next one; 0 where there is one now.
    int64_t SecondsToWait(int64_t now) const { return std::max<int64_t>(m_progress.nextUnlock - now, 0); }
    /// Of the set that runs, today included.
    int DaysRemaining(int64_t now) const
    {
        constexpr int64_t day = 24 * 3600;
        return static_cast<int>((SecondsLeft(now) + day - 1) / day);
    }
    const QV_DailyRewards::QV_DailyRewardConfig& Config() const { return m_RewardData.Configuration; }
    /// What follows from the clock has changed, as when it was wrong and no longer is. Says so once.
    bool IsToBeSaved() { return std::exchange(m_isToBeSaved, false); }

    /// Empty for a calendar that he has taken nothing from.
    std::string SaveString() const;
    /// False where it makes no sense.
    bool LoadString(const std::string& text);
    /// Whose calendar was saved, empty for that of everybody. Absent once what he began there is over.
    static std::optional<std::string> GroupIn(const std::string& save, int64_t now);

private:
    using Set = QV_DailyRewards::QV_RewardSetDataCollection;
    const std::vector<Set>& Sets() const { return m_RewardData.DailyRewardSetDataCollection; }
    bool IsDated() const { return m_RewardData.Configuration.IsCalendarBased; }
    int64_t DayLength() const { return std::max<int64_t>(m_RewardData.Configuration.DailyRewardUserReturnDuration, 1); }
    void WaitForNextDay(Progress& progress, int64_t now) const;
    void Refresh(int64_t now);
    void FollowClock(int64_t now);
    void Enter(size_t set, int64_t now);
    std::optional<size_t> SetOf(int64_t now) const;
    int64_t EndOf(size_t set, int64_t now) const;
    int64_t Length() const;
    int64_t SecondsLeft(int64_t now) const; // of the set that runs

    QV_DailyRewards::QV_RewardData m_RewardData;
    bool m_beginsWithPlayer;
    std::string m_group;
    void Note(const Progress& progress);
    std::vector<Progress> m_taken;      // as it was the last few times when he took something; the last one counts
    std::vector<Progress> m_beforeMend; // the same until the clock went back behind it; empty where it never did
    bool m_hasTakenSince = false;       // by that clock

    // What follows from that now.
    std::optional<size_t> m_set; // absent: none runs
    Progress m_progress;
    Beginning m_begun; // with the player
    bool m_isToBeSaved = false;
};
