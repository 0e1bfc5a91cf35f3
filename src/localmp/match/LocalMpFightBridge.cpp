#include "localmp/match/LocalMpFightBridge.h"

#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/session/LocalMpSessionService.h"

#include <cmath>

using Context = LocalMpMatchContext;

void LocalMpFightBridge::Install()
{
    static LocalMpFightBridge bridge;
    FightPause::partner = &bridge;
}

void LocalMpFightBridge::EndLocalMpFightShipped()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    Context::EndingLocalMpFight = true;
    if (LevelManager* level = LevelManager::_instance.Get()) level->m_fightQuit = true;
    KRN::FireGameEnds(KRN::GetPlayer(3 - KRN::localPlayer).get(), KRN::GetPlayer(KRN::localPlayer).get());
    Context::EndingLocalMpFight = false;
}

std::string LocalMpFightBridge::GetName() const { return Context::Session->Info().OpponentName(); }

/// Asks the session for a pause or its end. The session informs both fights once the devices have agreed. While the
/// link is lost, the fight stands still anyway.
void LocalMpFightBridge::Request(bool paused)
{
    if (!Context::LinkFrozen && (paused || MayResume())) Context::Session->SetPaused(paused);
}

/// Whether the fight may resume. In lockstep, the other device must have been heard again: otherwise, the fight would
/// stop at once.
bool LocalMpFightBridge::MayResume() const
{
    const LocalMpSessionService& session = *Context::Session;
    if (!session.MatchPaused()) return !session.PauseTimedOut();
    if (HasPaused()) return false;
    if (!Context::IsLockstepLiveOrStalled()) return true;
    const float silence = session.Link().SecondsSincePeerPacket();
    return !Context::LinkFrozen && session.PauseKeepalivesSincePause() >= MinKeepalivesToResume && silence >= 0.0f &&
           silence <= ResumeFreshSeconds;
}

bool LocalMpFightBridge::HasPaused() const
{
    return Context::Session->MatchPaused() && !Context::Session->PausedLocally();
}

int LocalMpFightBridge::SecondsLeft() const
{
    return static_cast<int>(std::ceil(Context::Session->PauseSecondsLeft()));
}

void LocalMpFightBridge::Quit()
{
    LocalMpSessionService& session = *Context::Session;
    session.QuitMatch();
    Context::LastFightOutcome = Context::OutcomeAfterPauseMenuQuit(
        Context::LastFightOutcome, session.Info().LocalEndedMatch, session.Info().LocalEndedOnLostLink);
}
