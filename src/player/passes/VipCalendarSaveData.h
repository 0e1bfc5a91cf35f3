// How far the player has come in the calendar of the VIP pass. It counts what he took, not the days that he missed.
#pragma once

#include <cstdint>
#include <string>

class PackedText;

struct VipCalendarSaveData
{
    int64_t m_CalenderStartTime = -1;
    int m_RewardDay = 0;               // what he takes next
    int64_t m_RewardCollectedTime = 0; // 0: nothing in this period

    /// A new period begins where the last one has ended, or there was none. Behind the last reward comes the first.
    void RestartCalendar();
    bool CanCollectTodaysReward() const;
    void SetRewardCollected();
    int64_t GetCurrentDay() const; // from 0 on
    int64_t GetNextCollectionTime() const;

    std::string Pack() const;
    bool Load(const std::string& text);
    void Pack(PackedText& f);

private:
    int64_t DayOf(int64_t time) const;
};
