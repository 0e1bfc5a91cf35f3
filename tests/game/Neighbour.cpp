/*
 * Plays the second device of a local match inside the same process. After each draw, Play moves
 * the clock of the shared air and the neighbour's own session on, and puts the player's session on
 * the same in-memory link. Now and then it lets Meet take one step that fits the states of both
 * sessions.
 */
#include "game/Neighbour.h"

#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "localmp/session/LocalMpSessionRuntime.h"

using enum LocalMpSessionState;

Neighbour::Neighbour(unsigned seed) : m_dice(seed)
{
    m_frames = Loop::AfterDraw().Connect([this] { Play(); });
}

Neighbour::~Neighbour() { LocalMpSessionRuntime::Shutdown(); }

void Neighbour::Play()
{
    m_air.now += Time::UnscaledDelta();
    m_session.Tick(Time::UnscaledDelta());
    const LocalMpSessionService* player = LocalMpSessionRuntime::Current();
    const bool isAtRest = !player || player->State() == Idle;
    // Only a session at rest is replaced, and only while its link is of another kind; without the
    // second test, an idle player would get a new session in each frame.
    if (isAtRest && (!player || !dynamic_cast<const MemoryTransport*>(&player->Link())))
        LocalMpSessionRuntime::Begin(std::make_unique<MemoryTransport>(m_air));
    else if (player && m_dice() % 30 == 0) // seldom, so that the neighbour takes some time to answer
        Meet(*player);
}

/// Lets the neighbour do what comes next on the way to a match with the player.
void Neighbour::Meet(const LocalMpSessionService& player)
{
    constexpr unsigned patience = 40;
    // About one call in forty breaks off whatever is going on, and a match is left at the next
    // call.
    if (m_dice() % patience == 0 || m_session.State() == InMatch) return m_session.QuitSession("quit");
    switch (m_session.State()) {
    case Idle:
        if (player.State() == Hosting) (void)m_session.JoinAddress("", 0);
        if (player.State() == Discovering) (void)m_session.Host();
        return;
    case AwaitingApproval:
        return void(m_session.AcceptJoinRequest());
    case Connected:
    case ReadyCheck:
        return m_session.Local().isCharacterLocked ? m_session.SetReady(true) : m_session.SetCharacterLocked();
    case Ended:
    case VersionBlocked:
        return void(m_session.AcknowledgeEnded());
    default:
        return;
    }
}
