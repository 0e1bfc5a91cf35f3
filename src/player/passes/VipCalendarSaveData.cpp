#include "player/passes/VipCalendarSaveData.h"

#include "core/data/PackedText.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"

#include <algorithm>

static constexpr const char* calendarEnd = "66;";

static const VIPCalendarData& Table() { return ItemTables::Current().m_vipCalendar->m_vipCalendarData; }
static int64_t DayLength() { return std::max(Table().m_dayLength, 1); }
static int64_t Days() { return std::max(Table().m_calendarLength, 1); }

int64_t VipCalendarSaveData::DayOf(int64_t time) const { return (time - m_CalenderStartTime) / DayLength(); }

void VipCalendarSaveData::RestartCalendar()
{
    // starts again with the first reward if the calendar has become shorter than the player's progress
    if (m_RewardDay >= std::min(Days(), std::ssize(Table().m_listReward))) m_RewardDay = 0;
    int64_t now = GameManager::TimeInSeconds(), period = DayLength() * Days();
    // if the calendar begins in the future, the device's clock was ahead
    m_CalenderStartTime = std::min(m_CalenderStartTime, now);
    m_RewardCollectedTime = std::min(m_RewardCollectedTime, now);
    if (m_CalenderStartTime > 0 && now < m_CalenderStartTime + period) return;
    if (m_CalenderStartTime <= 0) {
        m_CalenderStartTime = now;
        m_RewardDay = 0;
    } else {
        m_CalenderStartTime += (now - m_CalenderStartTime) / period * period;
    }
    m_RewardCollectedTime = 0;
}

bool VipCalendarSaveData::CanCollectTodaysReward() const
{
    return m_RewardCollectedTime < m_CalenderStartTime ||
           DayOf(m_RewardCollectedTime) < DayOf(GameManager::TimeInSeconds());
}

void VipCalendarSaveData::SetRewardCollected()
{
    m_RewardCollectedTime = GameManager::TimeInSeconds();
    m_RewardDay = static_cast<int>((m_RewardDay + 1) % Days());
}

int64_t VipCalendarSaveData::GetCurrentDay() const { return DayOf(GameManager::TimeInSeconds()); }
int64_t VipCalendarSaveData::GetNextCollectionTime() const
{
    return m_CalenderStartTime + (GetCurrentDay() + 1) * DayLength();
}

void VipCalendarSaveData::Pack(PackedText& f)
{
    f(m_CalenderStartTime, 0);
    f(m_RewardDay, 0);
    f(m_RewardCollectedTime, 0);
}
std::string VipCalendarSaveData::Pack() const { return PackedText::Write(calendarEnd, *this) + calendarEnd; }
bool VipCalendarSaveData::Load(const std::string& text)
{
    bool isSound = text.empty() || PackedText::Read(text, calendarEnd, *this);
    m_RewardDay = std::max(m_RewardDay, 0);
    return isSound;
}
