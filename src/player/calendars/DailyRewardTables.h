// The tables of the daily rewards' calendars: sets of rewards, which are for certain dates or follow one another.
#pragma once

#include "items/RewardItem.h"
#include "items/kinds/GachaType.h"

#include <cstdint>
#include <string>
#include <vector>

namespace QV_DailyRewards {

/// A reward, with the names that these tables have for its members.
struct CalendarItem
{
    eItemCategory ItemCat = eItemCategory::NONE;
    int SubType1 = 0;
    int SubType2 = 0;
    int Quantity = 0;

    /// The loot case whose shards the player gets as "premium shards". If the player has chosen a show, it is that
    /// show's case.
    static inline GachaType premiumCase = GachaType::PREMIUM_SHARDS;
    RewardItem Reward() const;
    void Describe(Fields& f);
};

struct QV_RawRewardData
{
    std::string key; // name of the reward's day, for example "Day 3"
    int index = 0;
    bool isDoubler = true; // whether the player can get twice as much by watching a video
    CalendarItem item;

    void Describe(Fields& f);
};

struct QV_RewardSetData
{
    std::vector<QV_RawRewardData> RewardsList;
    void Describe(Fields& f);
};

struct QV_RewardSetDataCollection
{
    std::string SetKey = "set_0";
    std::string ResetKey = "set_0"; // the set of rewards with which players continue who have stayed away too long
    std::string StartDate;          // for example "20 Dec 2027"; a date without a year, "20 Dec", recurs every year
    std::string EndDate;
    std::vector<QV_RewardSetData> SetDataCollection; // a list in the table's format, which always has one entry

    const std::vector<QV_RawRewardData>& Rewards() const;
    /// Beginning and end in seconds since 1970; both are 0 for a set without dates.
    struct Time
    {
        int64_t begins = 0, ends = 0;
        bool Contains(int64_t now) const { return begins <= now && now < ends; }
    };
    /// Returns the set's start and end; for recurring dates, those of the current year.
    Time TimeIn(int64_t now) const;
    void Describe(Fields& f);
};

struct QV_DailyRewardConfig
{
    int64_t DailyRewardUnlockInterval = 0; // seconds between two rewards, for calendars without dates
    // length of a day in seconds; in calendars without dates, how long a reward can be claimed before the player must
    // start again
    int64_t DailyRewardUserReturnDuration = 0;
    std::string CycleRestartSetKey = "set_0"; // key of the set of rewards that follows when the last set is over
    bool IsCalendarBased = false;
    std::string StartTime; // date from which the calendar's days are counted
    std::string RewardTitle;

    void Describe(Fields& f);
};

struct QV_RewardData
{
    QV_DailyRewardConfig Configuration;
    std::vector<QV_RewardSetDataCollection> DailyRewardSetDataCollection;

    /// Returns the index of the set of rewards with this key; 0 if there is none.
    size_t IndexOf(const std::string& setKey) const;
    void Describe(Fields& f);
};

struct DailyRewardIndex
{
    std::vector<std::string> FileNames; // files of the calendars for the month, the week, holidays, and beginners
    void Describe(Fields& f);
};

/// Reads "07 Jan 2027 00:00:00"; 0 if the text is no date.
int64_t SecondsOf(const std::string& date);

}
