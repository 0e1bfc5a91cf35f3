// Leads a match between two devices on each of them: from the moment when both are ready, through the loading of the
// fight and its first round, which begins on both together, back to the menu or into the rematch. It lives as long as
// the game, and follows the current session.
//
// The lobby's screens only talk to the session; once both are ready, everything happens by itself. What they may ask:
//
//     LocalMpMatchContext::LastFightOutcome      // how the last match ended
//     LocalMpDualFightCoordinator::IsEntering()  // a fight is loading: the lobby stays as it is
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "localmp/lockstep/timing/LocalMpLockstepIdleClock.h"

#include <optional>
#include <string>
#include <vector>

class KRNCharacterInfo;
class LocalMpSessionService;
enum class LocalMpSessionState : int;

namespace LocalMpProtocol {
struct MatchEndPayload;
struct StartMatchPayload;
}

class LocalMpDualFightCoordinator : public Component
{
public:
    // the match ends after so many seconds without a press by either player
    static constexpr float MatchIdleTimeoutSeconds = 90.0f;

    /// Creates the coordinator. Called at the start of the game.
    static void AutoSpawn();

    static bool IsEntering();
    /// Whether the loading screen has to stay although the fight's screens would close it.
    static bool HoldsFightLoadingScreen();

    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void Bind(LocalMpSessionService* session);
    void HandleStartMatch(const LocalMpProtocol::StartMatchPayload& start);
    void HandleMatchCompleted(const LocalMpProtocol::MatchEndPayload& end);
    void HandleOpponentLeft(const std::string& reason);
    void HandleRematchLobby();
    void HandleState(LocalMpSessionState state);
    void HandleLocalMatchEnd(const KRNCharacterInfo* winner);

    Routine EnterMatch(std::shared_ptr<LocalMpProtocol::StartMatchPayload> start);
    Routine LoadFight(std::shared_ptr<LocalMpProtocol::StartMatchPayload> start);
    Routine LeaveFightToMenu();
    Routine RematchReturnToMenu();
    Routine ReturnToMenu();
    void OnSceneLoaded();
    void GiveUp(const std::string& reason);
    void ReleaseRoundStart();
    void ClearRoundStartHold();
    void EndFight();
    void TickMatchTimeout();
    void TickLastSteps();
    void TickPostMatchLobbyReturn();
    void EndLoneSession();
    void TickCurtain();

    LocalMpSessionService* m_session = nullptr;
    std::vector<Connection> m_hears;
    Connection m_roundEnds;
    bool m_matchStarted = false;          // true from the start of a match to its end
    bool m_isEntering = false;            // the next scene is being loaded
    std::optional<std::string> m_whyOver; // why the match ended during a scene change; the player hasn't been told yet
    bool m_returnedToLobby = false;
    bool m_timedOut = false;
    int m_toldWinner = 0; // the winner that the host has reported while this device's own fight goes on; 0: none
    double m_lastStepsUntil = 0.0;
    double m_curtainUntil = 0.0; // time at which the cover over the menu, between a match and its rematch, is removed
    LocalMpLockstepIdleClock m_idle;
};
