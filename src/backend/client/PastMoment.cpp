#include "backend/client/PastMoment.h"

#include "game/GameManager.h"

#include <algorithm>

int64_t PastMoment::IfKnown() const
{
    constexpr int64_t apart = 60; // by how many seconds the clocks of devices and servers may differ
    const int64_t now = GameManager::TimeInSeconds();
    return m_told <= now + apart ? std::min(m_told, now) : 0;
}

PastMoment::operator int64_t() const
{
    const int64_t known = IfKnown();
    return known == 0 && m_told > 0 ? clockIsRightSince : known;
}
