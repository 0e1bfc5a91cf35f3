// Leads a match from its intro to its result. Sits on the fight scene's object "LevelManagers".
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "fight/cards/eCardTier.h"

class ArenaManager;
class ControlsScript;
class EnergySystem;
class PanelGameInput;

// At rest: the flow of a match up to its first round and after its last, the count-down, tags.
class LevelManager : public Component
{
public:
    static inline Ref<LevelManager> _instance; // of the loaded fight scene
    static Event<>& OnWrestlerWentIdle;
    /// Null outside a match.
    static PanelGameInput* InputHandler();

    Ref<EnergySystem> m_playerEnergySystem;
    Ref<EnergySystem> m_opponentEnergySystem;
    Ref<PanelGameInput> m_inputHandler;
    Ref<ArenaManager> m_arenaManager; // null without an arena
    bool m_fightQuit = false;         // by the player
    bool TransitionToOutro = false;   // abilities rest
    bool is1V1PVEFight = false;
    // Seconds until they may play again.
    float lastToeToToePlayTime = 0.0f;
    float lastSubmissionLoopPlayTime = 0.0f;
    int m_reversalCount = 1; // paid for in a row

    /// What the next reversal costs, as a factor.
    float GetReversalCostMultiplier(eCardTier tier) const;

    // A fighter and his partner change places, step by step.
    void NewTagOutInit1Start(ControlsScript& fighter) {}
    void NewTagOutInit2Start(ControlsScript& fighter) {}
    void NewTagOutInit1Cancelled(ControlsScript& fighter, bool isByHit) {}
    void NewTagTagOutStart(ControlsScript& fighter) {}
    void NewTagOutKill3v3(ControlsScript& fighter) {}
    void NewTagReversed(ControlsScript& fighter) {}
    void StartTagOut(ControlsScript& fighter) {}
    void StartTagIn(ControlsScript& fighter) {}
    void KillingTagOut(ControlsScript& fighter) {}
    void KillingTagIn(ControlsScript& fighter) {}

    /// The fight's scene is complete but for its arena.
    void LoadArena() {}
    /// Both may act from here on.
    void FightBegins();
    /// What a frame does, on the fixed step.
    void DeterminismFixedTick();
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void OnRoundBegins();
    void CountDownEnds();
    void CountDown(float seconds);

    Connection m_roundBegins;
};
