#include "items/QVAsyncTimer.h"

#include "engine/base/Fields.h"
#include "game/GameManager.h"

#include <algorithm>

bool QVAsyncTimer::IsExpired() const { return m_TimeInSeconds >= 0 && m_TimeInSeconds < GameManager::TimeInSeconds(); }

bool QVAsyncTimer::CorrectExpiry(int64_t& end, int64_t& before, int64_t longest)
{
    const int64_t latest = GameManager::TimeInSeconds() + longest;
    const bool isBack = before > 0 && before <= latest, isSure = GameManager::LastDayOfPlay() >= end - longest;
    if (isBack) end = before;
    if (isBack || isSure) before = -1;
    if (end <= latest) return isBack;
    before = std::max(before, end);
    end = latest;
    return true;
}

int64_t QVAsyncTimer::UpdateTime()
{
    m_TimeLeftInSeconds = m_TimeInSeconds < 1 ? 0 : m_TimeInSeconds - GameManager::TimeInSeconds();
    return m_TimeLeftInSeconds;
}

void QVAsyncTimer::Describe(Fields& f) { MEMBERS(f, m_TimeInSeconds, m_TimeLeftInSeconds, m_before); }
