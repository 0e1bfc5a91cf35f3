/*
 * Derives the kind of the running match from the state and role of the current session, and hands
 * out the last fight's outcome once. A match counts as live only in the state InMatch; the
 * variants for stalled matches add a reconnection that began in a match.
 */
#include "localmp/LocalMpMatchContext.h"

#include "localmp/session/LocalMpSessionService.h"

#include <utility>

bool LocalMpMatchContext::IsLocalMpMatch() { return Session && Session->State() == LocalMpSessionState::InMatch; }

bool LocalMpMatchContext::IsMatchLiveOrStalled()
{
    return IsLocalMpMatch() ||
           (Session && Session->State() == LocalMpSessionState::Reconnecting && Session->StalledFromMatch());
}

// Without a session this says Presenter, so the functions below also check that a match runs.
LocalMpRole LocalMpMatchContext::Role() { return Session ? Session->Role() : LocalMpRole::Presenter; }
bool LocalMpMatchContext::IsPresenter() { return IsLocalMpMatch() && Role() == LocalMpRole::Presenter; }
bool LocalMpMatchContext::IsLockstepMatch() { return IsLocalMpMatch() && Role() == LocalMpRole::Lockstep; }
bool LocalMpMatchContext::IsPresenterOrStalled() { return IsMatchLiveOrStalled() && Role() == LocalMpRole::Presenter; }
bool LocalMpMatchContext::IsLockstepLiveOrStalled()
{
    return IsMatchLiveOrStalled() && Role() == LocalMpRole::Lockstep;
}
bool LocalMpMatchContext::MatchCompleted() { return Session && Session->MatchCompleted(); }

int LocalMpMatchContext::LockstepInputDelay()
{
    // IsLockstepMatch is true only with a session, so the pointer can be followed here. While the
    // session reconnects, the delay is 0.
    const LocalMpProtocol::StartMatchPayload* start = IsLockstepMatch() ? Session->LastStartMatch() : nullptr;
    return start ? start->inputDelay : 0;
}

// --- What it came to

using Outcome = LocalMpMatchContext::FightOutcome;

Outcome LocalMpMatchContext::TakeFightOutcome() { return std::exchange(LastFightOutcome, Outcome::None); }

Outcome LocalMpMatchContext::OutcomeAfterPauseMenuQuit(Outcome current, bool hasLocalPlayerLeft, bool isOnLostLink)
{
    // Only NoWinner can become Quit: a fight already won or lost keeps its outcome when the player
    // leaves.
    return current == Outcome::NoWinner && hasLocalPlayerLeft && !isOnLostLink ? Outcome::Quit : current;
}

bool LocalMpMatchContext::AllowsUpgradeOffer(Outcome outcome)
{
    return outcome == Outcome::None || outcome == Outcome::Lost || outcome == Outcome::Quit;
}
