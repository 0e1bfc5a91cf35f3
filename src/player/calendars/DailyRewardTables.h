// The calendars of daily rewards, as the tables have them: sets of rewards, each for some dates, or one after another.
#pragma once

#include "items/RewardItem.h"
#include "items/kinds/GachaType.h"

#include <cstdint>
#include <string>
#include <vector>

namespace QV_DailyRewards {

/// These tables have names of their own for the members of a reward.
struct CalendarItem
{
    eItemCategory ItemCat = eItemCategory::NONE;
    int SubType1 = 0;
    int SubType2 = 0;
    int Quantity = 0;

    /// What shards of the premium case are: while the player has a show, they are of that one's case.
    static inline GachaType premiumCase = GachaType::PREMIUM_SHARDS;
    RewardItem Reward() const;
    void Describe(Fields& f);
};

struct QV_RawRewardData
{
    std::string key; // "Day 3"
    int index = 0;
    bool isDoubler = true; // screens offer twice as much for a video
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
    std::string ResetKey = "set_0"; // where it goes on for who stays away too long
    std::string StartDate;          // "20 Dec 2027"; one without a year, "20 Dec", comes every year
    std::string EndDate;
    std::vector<QV_RewardSetData> SetDataCollection; // one page

    const std::vector<QV_RawRewardData>& Rewards() const;
    /// In seconds since 1970; 0 without dates.
    struct Time
    {
        int64_t begins = 0, ends = 0;
        bool Contains(int64_t now) const { return begins <= now && now < ends; }
    };
    /// Of what comes every year, that of this one.
    Time TimeIn(int64_t now) const;
    void Describe(Fields& f);
};

struct QV_DailyRewardConfig
{
    int64_t DailyRewardUnlockInterval = 0;     // seconds from one reward to the next, without dates
    int64_t DailyRewardUserReturnDuration = 0; // of a day; without dates, how long a reward waits
    std::string CycleRestartSetKey = "set_0";  // after the last one
    bool IsCalendarBased = false;
    std::string StartTime; // from which days are counted
    std::string RewardTitle;

    void Describe(Fields& f);
};

struct QV_RewardData
{
    QV_DailyRewardConfig Configuration;
    std::vector<QV_RewardSetDataCollection> DailyRewardSetDataCollection;

    /// The first one without such a set.
    size_t IndexOf(const std::string& setKey) const;
    void Describe(Fields& f);
};

struct DailyRewardIndex
{
    std::vector<std::string> FileNames; // month, week, holiday, beginner
    void Describe(Fields& f);
};

/// "07 Jan 2027 00:00:00"; 0 for what is no date.
int64_t SecondsOf(const std::string& date);

}
