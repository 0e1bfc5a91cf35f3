#include "player/calendars/QV_DailyRewardManager.h"

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <algorithm>

using namespace QV_DailyRewards;

// --- The running set

/// Converts a time to the player's local time. Days and dates must be local ones, since otherwise two evenings could
/// fall on the same day.
static int64_t LocalTime(int64_t now)
{
    return now + DateTime::FromUnixSeconds(static_cast<double>(now)).ToLocal().OffsetMinutes() * 60;
}

/// Returns the moment at which the player's local clock will show `time`, unless the player travels until then.
static int64_t MomentWhenClockShows(int64_t time, int64_t now)
{
    if (LocalTime(now) >= time) return now;
    // only nearly right, since daylight saving may begin or end before that moment
    const int64_t then = now + time - LocalTime(now);
    return std::max(then + time - LocalTime(then), now + 1);
}

void QV_DailyRewardManager::WaitForNextDay(Progress& progress, int64_t now) const
{
    const int64_t begun = m_beginsWithPlayer ? 0 : SecondsOf(m_RewardData.Configuration.StartTime);
    const int64_t into = ((LocalTime(now) - begun) % DayLength() + DayLength()) % DayLength();
    progress.nextDay = LocalTime(now) - into + DayLength();
    // The next reward is at most a day ahead, even on days with 25 hours: later times are taken for those of a wrong
    // clock.
    progress.nextUnlock = std::min(MomentWhenClockShows(progress.nextDay, now), now + DayLength());
}

std::optional<size_t> QV_DailyRewardManager::SetOf(int64_t now) const
{
    if (m_beginsWithPlayer) {
        int64_t left = m_begun.time > 0 ? now - m_begun.Time() : -1;
        for (size_t i = 0; i < Sets().size() && left >= 0; ++i) {
            int64_t lasts = static_cast<int64_t>(Sets()[i].Rewards().size()) * DayLength();
            if (left < lasts) return i;
            left -= lasts;
        }
        return std::nullopt;
    }
    const int64_t shown = LocalTime(now);
    auto runs = [&](size_t i) { return Sets()[i].TimeIn(shown).Contains(shown); };
    // usually the same set of rewards is still running, and this check is faster than reading all dates
    if (m_set && runs(*m_set)) return m_set;
    for (size_t i = 0; i < Sets().size(); ++i)
        if (runs(i)) return i;
    return std::nullopt;
}

/// Returns the end of a set of rewards; 0 if it has no dates.
int64_t QV_DailyRewardManager::EndOf(size_t set, int64_t now) const
{
    if (!m_beginsWithPlayer) return IsDated() ? Sets()[set].TimeIn(LocalTime(now)).ends : 0;
    return m_begun.Time() + Length();
}

int64_t QV_DailyRewardManager::Length() const
{
    int64_t length = 0;
    for (const Set& one : Sets()) length += static_cast<int64_t>(one.Rewards().size()) * DayLength();
    return length;
}

/// Makes `set` the current set of rewards. If the same set ran in an earlier year, the rewards that were claimed then
/// are forgotten. In a calendar that starts on the player's first day, each set runs only once.
void QV_DailyRewardManager::BeginSet(size_t set, int64_t now)
{
    m_set = set < Sets().size() ? std::optional(set) : std::nullopt;
    if (!m_set) return;
    const int64_t ends = EndOf(set, now);
    const bool isSame = Sets()[set].SetKey == m_progress.setKey && (m_beginsWithPlayer || ends == m_progress.ends);
    m_progress.setKey = Sets()[set].SetKey;
    m_progress.ends = ends;
    if (!isSame) m_progress.claimed = 0;
}

void QV_DailyRewardManager::Note(const Progress& progress)
{
    constexpr size_t few = 12;
    m_taken.push_back(progress);
    if (m_taken.size() > few) m_taken.erase(m_taken.begin());
}

/// Corrects the calendar after the clock was wrong. If the clock was ahead, the rewards that the player took meanwhile
/// are ignored, and the calendar continues where it was before. If it turns out that the clock had only been behind for
/// a while, the calendar's earlier state is restored, unless the player has taken rewards since and the clock moves on
/// as usual.
void QV_DailyRewardManager::FollowClock(int64_t now)
{
    constexpr int64_t week = 7 * 86'400;
    const bool leaps = now - m_begun.seen > week;
    const int64_t longest = IsDated() ? DayLength() : m_RewardData.Configuration.DailyRewardUnlockInterval;
    const auto isAhead = [=](const Progress& progress) { return progress.nextUnlock > now + longest; };
    m_isToBeSaved |= m_begun.CorrectByClock(now, Length());
    if (!m_beforeMend.empty() && !isAhead(m_beforeMend.back())) {
        if (leaps || !m_hasTakenSince) m_taken = m_beforeMend;
        m_beforeMend.clear();
        m_isToBeSaved = true;
    }
    if (m_taken.empty() || !isAhead(m_taken.back())) return;
    if (m_beforeMend.empty() || m_hasTakenSince) m_beforeMend = m_taken;
    m_hasTakenSince = false;
    const bool hasJustBegun = m_beginsWithPlayer && m_taken.back().claimed == 0;
    // Usually the clock was ahead, and is right now. But if even the oldest noted reward was claimed at a time that is
    // still to come, the clock is behind now. Then only the newest note is ignored.
    const bool isBehind = std::ranges::all_of(m_taken, isAhead);
    do m_taken.pop_back();
    while (!isBehind && isAhead(m_taken.back()));
    Progress mended = m_taken.empty() ? Progress() : m_taken.back();
    mended.nextUnlock = hasJustBegun ? now : now + longest;
    mended.nextDay = 0;
    if (IsDated() && !hasJustBegun) WaitForNextDay(mended, now);
    Note(mended);
    m_isToBeSaved = true;
}

void QV_DailyRewardManager::Refresh(int64_t now)
{
    FollowClock(now);
    m_progress = m_taken.empty() ? Progress() : m_taken.back();
    if (IsDated()) {
        if (m_progress.nextDay > 0) m_progress.nextUnlock = MomentWhenClockShows(m_progress.nextDay, now);
        const std::optional<size_t> running = SetOf(now);
        m_set.reset();
        if (running) BeginSet(*running, now);
        return;
    }
    BeginSet(m_progress.setKey.empty() ? 0 : m_RewardData.IndexOf(m_progress.setKey), now);
    bool stayedAway = m_progress.nextUnlock > 0 && now >= m_progress.nextUnlock + DayLength();
    if (!stayedAway || !m_set) return;
    BeginSet(m_RewardData.IndexOf(Sets()[*m_set].ResetKey), now);
    m_progress.claimed = 0;
    m_progress.nextUnlock = now;
}

void QV_DailyRewardManager::Begin(int64_t now)
{
    m_begun = {.time = now, .seen = now};
    m_taken = {{.nextUnlock = now}};
    m_beforeMend.clear();
    Refresh(now);
    m_taken = {m_progress};
}

const std::vector<QV_RawRewardData>& QV_DailyRewardManager::RewardsList(int64_t now)
{
    static const std::vector<QV_RawRewardData> none;
    Refresh(now);
    return m_set ? Sets()[*m_set].Rewards() : none;
}

int64_t QV_DailyRewardManager::SecondsLeft(int64_t now) const
{
    return std::max<int64_t>(m_progress.ends - (m_beginsWithPlayer ? now : LocalTime(now)), 0);
}

int QV_DailyRewardManager::ReachableCount(int64_t now)
{
    auto all = static_cast<int>(RewardsList(now).size());
    if (!IsDated() || m_beginsWithPlayer || !m_set) return all;
    const int64_t left = SecondsLeft(std::max(now, m_progress.nextUnlock));
    return left == 0 ? m_progress.claimed
                     : std::min(all, m_progress.claimed + 1 + static_cast<int>((left - 1) / DayLength()));
}

std::optional<RewardItem> QV_DailyRewardManager::CurrentReward(int64_t now)
{
    const std::vector<QV_RawRewardData>& rewards = RewardsList(now);
    auto next = static_cast<size_t>(m_progress.claimed);
    if (now < m_progress.nextUnlock || next >= rewards.size()) return std::nullopt;
    return rewards[next].item.Reward();
}

std::string QV_DailyRewardManager::KeyOfNext() const
{
    const Progress last = m_taken.empty() ? Progress() : m_taken.back();
    return Text::Format("{0} {1} {2}", last.setKey, last.claimed, last.nextUnlock);
}

void QV_DailyRewardManager::ClaimReward(int64_t now)
{
    if (!CurrentReward(now)) return;
    ++m_progress.claimed;
    m_progress.nextUnlock = now + m_RewardData.Configuration.DailyRewardUnlockInterval;
    if (IsDated()) WaitForNextDay(m_progress, now);
    bool isOver = static_cast<size_t>(m_progress.claimed) >= Sets()[*m_set].Rewards().size();
    if (!IsDated() && isOver) {
        size_t next = *m_set + 1;
        BeginSet(next < Sets().size() ? next : m_RewardData.IndexOf(m_RewardData.Configuration.CycleRestartSetKey),
                 now);
        m_progress.claimed = 0;
    }
    Note(m_progress);
    m_hasTakenSince = true;
}

void QV_DailyRewardManager::Progress::Describe(Fields& f) { MEMBERS(f, setKey, ends, claimed, nextUnlock, nextDay); }

// --- Saves: the set's name, and the status of each of its rewards

namespace {

constexpr int claimed = 2;

struct SavedReward
{
    int status = 0;
    void Describe(Fields& f) { MEMBERS(f, status); }
};
struct SavedPage
{
    std::vector<SavedReward> RewardsList;
    void Describe(Fields& f) { MEMBERS(f, RewardsList); }
};
struct SavedSet
{
    std::string SetKey;
    int64_t StartDateAndTimeInSeconds = 0;
    int64_t EndDateAndTimeInSeconds = 0;
    std::vector<SavedPage> SetDataCollection;
    void Describe(Fields& f)
    {
        MEMBERS(f, SetKey, StartDateAndTimeInSeconds, EndDateAndTimeInSeconds, SetDataCollection);
    }
};
struct QV_DailyRewardSaveData
{
    SavedSet RewardSet;
    std::string ID = "NewSave_String_Identifier";
    int64_t NextRewardUnlockTimestamp = 0, NextDay = 0;
    bool m_UsedCohorted = false;
    std::string m_CohortedRewardDataSOName;
    // from the calendar's Beginning: its time before the clock was put back, the latest time that the clock has shown,
    // and the seconds by which the clock was behind
    int64_t BegunBefore = 0, ClockSeen = 0, BegunLate = 0;
    bool IsBeginningSure = true;
    std::vector<QV_DailyRewardManager::Progress> TakenEarlier, TakenBeforeMend;
    bool HasTakenSince = false;
    void Describe(Fields& f)
    {
        MEMBERS(f, RewardSet, ID, NextRewardUnlockTimestamp, NextDay, m_UsedCohorted, m_CohortedRewardDataSOName,
                BegunBefore, ClockSeen, BegunLate, IsBeginningSure, TakenEarlier, TakenBeforeMend, HasTakenSince);
    }
};
/// The earlier state of a calendar, as older versions of the game have saved it.
struct OlderSaveData
{
    SavedSet RewardSetBefore;
    void Describe(Fields& f) { MEMBERS(f, RewardSetBefore); }
};

}

std::string QV_DailyRewardManager::SaveString() const
{
    if (m_taken.empty()) return {};
    const Progress& last = m_taken.back();
    std::vector<SavedReward> rewards(static_cast<size_t>(last.claimed), {claimed});
    QV_DailyRewardSaveData save;
    save.RewardSet = {last.setKey, m_begun.time, last.ends, {{std::move(rewards)}}};
    save.NextRewardUnlockTimestamp = last.nextUnlock;
    save.NextDay = last.nextDay;
    save.m_UsedCohorted = !m_group.empty();
    save.m_CohortedRewardDataSOName = m_group;
    save.BegunBefore = m_begun.before;
    save.ClockSeen = m_begun.seen;
    save.BegunLate = m_begun.late;
    save.IsBeginningSure = m_begun.isSure;
    save.TakenEarlier.assign(m_taken.begin(), m_taken.end() - 1);
    save.TakenBeforeMend = m_beforeMend;
    save.HasTakenSince = m_hasTakenSince;
    return ToJson(save).Write();
}

bool QV_DailyRewardManager::LoadString(const std::string& text)
{
    if (text.empty()) return true;
    Result<QV_DailyRewardSaveData> save = ParseRecord<QV_DailyRewardSaveData>(text);
    if (!save) return false;
    const auto progressIn = [](const SavedSet& set, int64_t nextUnlock) {
        Progress progress{set.SetKey, set.EndDateAndTimeInSeconds, 0, nextUnlock};
        for (const SavedPage& page : set.SetDataCollection)
            progress.claimed += static_cast<int>(std::ranges::count(page.RewardsList, claimed, &SavedReward::status));
        return progress;
    };
    const SavedSet& set = save->RewardSet;
    m_taken = std::move(save->TakenEarlier);
    if (m_taken.empty()) {
        const SavedSet before = ParseRecord<OlderSaveData>(text).ValueOr({}).RewardSetBefore;
        m_taken.push_back(progressIn(before.SetKey.empty() ? set : before, 0));
    }
    m_taken.push_back(progressIn(set, save->NextRewardUnlockTimestamp));
    m_taken.back().nextDay = save->NextDay;
    m_beforeMend = std::move(save->TakenBeforeMend);
    m_hasTakenSince = save->HasTakenSince;
    constexpr int most = 999;
    for (std::vector<Progress>* times : {&m_taken, &m_beforeMend})
        for (Progress& progress : *times) progress.claimed = std::clamp(progress.claimed, 0, most);
    m_begun = {set.StartDateAndTimeInSeconds, save->BegunBefore, save->ClockSeen, save->BegunLate,
               save->IsBeginningSure};
    m_progress = m_taken.back();
    return true;
}

std::optional<std::string> QV_DailyRewardManager::GroupIn(const std::string& text, int64_t now)
{
    Result<QV_DailyRewardSaveData> save = ParseRecord<QV_DailyRewardSaveData>(text);
    if (!save) return std::nullopt;
    const SavedSet& set = save->RewardSet;
    const bool beginsWithPlayer = set.StartDateAndTimeInSeconds > 0;
    const bool isOver = set.EndDateAndTimeInSeconds < (beginsWithPlayer ? now : LocalTime(now));
    return isOver ? std::nullopt : std::optional(save->m_CohortedRewardDataSOName);
}
