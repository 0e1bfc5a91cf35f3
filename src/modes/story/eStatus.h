// How far the player is with a story, a season, an episode, one of its difficulties or a node.
#pragma once

#include "engine/base/NamedEnum.h"

/// INACTIVE: he has gone on from a finished node. INVALID: the way led past it.
NAMED_ENUM(eStatus, LOCKED, UNLOCKED, ACTIVE, COMPLETED, INACTIVE, INVALID, MAX)

/// Remembers what it was before, until a screen has told of the change.
struct StatusChange
{
    eStatus m_status = eStatus::LOCKED;
    eStatus m_statusPrev = eStatus::LOCKED;

    void SetStatus(eStatus status)
    {
        m_statusPrev = m_status;
        m_status = status;
    }
};
