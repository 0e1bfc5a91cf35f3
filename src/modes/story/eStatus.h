// The player's progress in a story, a season, an episode, one of its difficulties, or a node.
#pragma once

#include "engine/base/NamedEnum.h"

/// INACTIVE: the player has finished the node and gone on. INVALID: the player has taken another path, so the node
/// can't be reached any more.
NAMED_ENUM(eStatus, LOCKED, UNLOCKED, ACTIVE, COMPLETED, INACTIVE, INVALID, MAX)

/// A status with its previous value, which is kept until a screen has shown the change.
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
