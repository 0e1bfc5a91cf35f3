#include "items/QVAsyncTimer.h"

#include "engine/base/Fields.h"
#include "game/GameManager.h"

bool QVAsyncTimer::IsExpired() const { return m_TimeInSeconds >= 0 && m_TimeInSeconds < GameManager::TimeInSeconds(); }

int64_t QVAsyncTimer::UpdateTime()
{
    m_TimeLeftInSeconds = m_TimeInSeconds < 1 ? 0 : m_TimeInSeconds - GameManager::TimeInSeconds();
    return m_TimeLeftInSeconds;
}

void QVAsyncTimer::Describe(Fields& f) { MEMBERS(f, m_TimeInSeconds, m_TimeLeftInSeconds); }
