// The root of the game: it owns the managers and decides which state the game is in. Every folder may ask it, so it
// includes only the engine and its own enumerations.
#pragma once

#include "engine/base/Event.h"
#include "game/kinds/eGameMode.h"
#include "game/kinds/eGameState.h"

#include <memory>

class FightBase;
class TagManager;

// At rest: the managers and the start-up sequence.
class GameManager
{
public:
    GameManager();
    ~GameManager();

    inline static bool m_InstantiateSO = false; // packaged data is used through copies of its own

    inline static eGameState m_state = eGameState::NULL_;
    inline static eGameState m_statePrev = eGameState::NULL_;

    static inline auto& OnStateChanged = *new Event<eGameState, eGameState>; // with the one before

    /// Leads to the scene that belongs to the state. Forced, it is entered again.
    void AttemptChangeState(eGameState state, bool isForced);

    inline static GameManager* m_instance = nullptr;
    eGameMode m_gameMode = eGameMode::NONE;
    std::shared_ptr<FightBase> m_currentFight; // from its choice to its result
    std::unique_ptr<TagManager> m_tagManager;

    // For those who also work without a game around them.
    static void SetMode(eGameMode mode)
    {
        if (m_instance) m_instance->m_gameMode = mode;
    }
    // At rest: the countries where players may join one.
    static bool AllowAlliance() { return true; }
    static eGameMode Mode() { return m_instance ? m_instance->m_gameMode : eGameMode::NONE; }
    static FightBase* CurrentFight() { return m_instance ? m_instance->m_currentFight.get() : nullptr; }
};
