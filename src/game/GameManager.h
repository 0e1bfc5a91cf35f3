// The root of the game: it owns the managers and decides which state the game is in.
#pragma once

#include "game/eGameState.h"

// At rest: the managers, the start-up sequence and the way from state to state.
class GameManager
{
public:
    inline static eGameState m_state = eGameState::NULL_;
    inline static eGameState m_statePrev = eGameState::NULL_;
};
