// The player's progress in the VIP pass's calendar. It counts claimed rewards, not days, so that missed days cost
// nothing.
#pragma once

#include "core/data/PackedRecord.h"

#include <cstdint>
#include <string>

class PackedText;

struct VipCalendarSaveData : PackedRecord
{
    int64_t m_CalenderStartTime = -1;
    int m_RewardDay = 0;               // index of the next reward
    int64_t m_RewardCollectedTime = 0; // time of the last claim; 0: nothing was claimed in this period

    /// Starts a new period if the last one is over or there was none. After the calendar's last reward, the first one
    /// follows again.
    void RestartCalendar();
    bool CanCollectTodaysReward() const;
    void SetRewardCollected();
    int64_t GetCurrentDay() const; // number of the calendar's current day, counted from 0
    int64_t GetNextCollectionTime() const;

    std::string Pack() const;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    int64_t DayOf(int64_t time) const;
};
