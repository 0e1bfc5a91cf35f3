// One calendar of daily rewards: the next reward, and when it can be claimed. Calendars with dates give one reward a
// day, and missed ones are lost. Other calendars give one after another, and start again if the player stays away too
// long.
#pragma once

#include "player/calendars/Beginning.h"
#include "player/calendars/DailyRewardTables.h"

#include <optional>
#include <utility>

class QV_DailyRewardManager
{
public:
    /// The player's progress after a claimed reward.
    struct Progress
    {
        std::string setKey;     // key of the set of rewards to which the claimed reward belongs
        int64_t ends = 0;       // when this set of rewards ends
        int claimed = 0;        // number of rewards that the player has claimed in this set of rewards
        int64_t nextUnlock = 0; // when the next reward can be claimed
        // `nextUnlock` as a local time, so that the next day begins at the same local time if the player travels; 0 for
        // calendars without dates, and in older saves
        int64_t nextDay = 0;
        void Describe(Fields& f);
    };

    /// With `beginsWithPlayer`, the calendar starts with the player's first day, whatever its dates are. `group` names
    /// the players who get this calendar; empty: all.
    QV_DailyRewardManager(QV_DailyRewards::QV_RewardData rewards, bool beginsWithPlayer, std::string group = {})
        : m_RewardData(std::move(rewards)), m_beginsWithPlayer(beginsWithPlayer), m_group(std::move(group))
    {}

    /// Starts the calendar, if it is one that begins with the player's first day.
    void Begin(int64_t now);
    /// Notes that the servers have told the time. If much time has passed at the next start, the player was really
    /// away; without this, the clock might have been wrong.
    void TrustClock() { m_isToBeSaved |= m_beginsWithPlayer && !std::exchange(m_begun.isSure, true); }
    /// Returns the reward that can be claimed now; absent if the player must wait, or if the calendar has no rewards at
    /// this time.
    std::optional<RewardItem> CurrentReward(int64_t now);
    /// Returns the key under which the RewardLedger will note the next claimed reward. It contains the player's
    /// progress and its time, so that it is unique.
    std::string KeyOfNext() const;
    /// Notes that the player has claimed today's reward.
    void ClaimReward(int64_t now);

    /// Returns the current set of rewards; empty if there is none.
    const std::vector<QV_DailyRewards::QV_RawRewardData>& RewardsList(int64_t now);
    int ClaimedCount() const { return m_progress.claimed; }
    /// Returns how many rewards of the current set the player can have at its end, including those that are claimed
    /// already.
    int ReachableCount(int64_t now);
    /// Returns the seconds until the next reward; 0 if it can be claimed now.
    int64_t SecondsToWait(int64_t now) const { return std::max<int64_t>(m_progress.nextUnlock - now, 0); }
    /// Returns for how many more days the current set of rewards runs, including today.
    int DaysRemaining(int64_t now) const
    {
        constexpr int64_t day = 24 * 3600;
        return static_cast<int>((SecondsLeft(now) + day - 1) / day);
    }
    const QV_DailyRewards::QV_DailyRewardConfig& Config() const { return m_RewardData.Configuration; }
    /// Returns whether the calendar must be saved because the clock has changed something in it. The next call returns
    /// false again.
    bool TakeSaveRequest() { return std::exchange(m_isToBeSaved, false); }

    /// Returns the player's progress in the calendar as text; empty if the player has claimed nothing from it.
    std::string SaveString() const;
    /// Reads the saved progress. Returns false if the text is invalid.
    bool LoadString(const std::string& text);
    /// Returns for which group of players the saved calendar was made; empty if it was made for all. Absent if the
    /// calendar that the player had begun is over.
    static std::optional<std::string> GroupIn(const std::string& save, int64_t now);

private:
    using Set = QV_DailyRewards::QV_RewardSetDataCollection;
    const std::vector<Set>& Sets() const { return m_RewardData.DailyRewardSetDataCollection; }
    bool IsDated() const { return m_RewardData.Configuration.IsCalendarBased; }
    int64_t DayLength() const { return std::max<int64_t>(m_RewardData.Configuration.DailyRewardUserReturnDuration, 1); }
    void WaitForNextDay(Progress& progress, int64_t now) const;
    void Refresh(int64_t now);
    void FollowClock(int64_t now);
    void BeginSet(size_t set, int64_t now);
    std::optional<size_t> SetOf(int64_t now) const;
    int64_t EndOf(size_t set, int64_t now) const;
    int64_t Length() const;
    int64_t SecondsLeft(int64_t now) const; // seconds until the current set of rewards ends

    QV_DailyRewards::QV_RewardData m_RewardData;
    bool m_beginsWithPlayer;
    std::string m_group;
    void Note(const Progress& progress);
    // the player's progress after each of the last few claims; the newest entry, at the end, is the valid one
    std::vector<Progress> m_taken;
    // what m_taken contained before the clock went back; empty if the clock never did
    std::vector<Progress> m_beforeMend;
    bool m_hasTakenSince = false; // whether the player has claimed a reward since the clock went back

    // The current state, which follows from the members above.
    std::optional<size_t> m_set; // index of the current set of rewards; absent if there is none
    Progress m_progress;
    Beginning m_begun; // when the calendar began; only used by calendars that begin with the player
    bool m_isToBeSaved = false;
};
