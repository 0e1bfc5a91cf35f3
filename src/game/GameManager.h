// The root of the game: it owns the managers and decides which state the game is in. Every folder may ask it, so it
// includes only the engine and its own enumerations.
#pragma once

#include "game/kinds/eGameState.h"

#include <memory>

class TagManager;

// At rest: the managers, the start-up sequence and the way from state to state.
class GameManager
{
public:
    GameManager();
    ~GameManager();

    inline static bool m_InstantiateSO = false; // packaged data is used through copies of its own

    inline static eGameState m_state = eGameState::NULL_;
    inline static eGameState m_statePrev = eGameState::NULL_;

    inline static GameManager* m_instance = nullptr;
    std::unique_ptr<TagManager> m_tagManager;
};
