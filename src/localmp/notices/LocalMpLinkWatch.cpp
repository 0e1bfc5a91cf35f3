/*
 * Checks in each frame whether the other device is still heard, and freezes or resumes the fight
 * accordingly. OnFrame first updates the silence during a pause, then lets ShouldFreeze decide,
 * and keeps the notice up to date while the fight is frozen. Freeze and ResumeFight are a pair:
 * the first records whether it has paused the engine, and the second undoes only that. At the end
 * of a session, HoldFightExitUntilNoticeClosed takes over the screen with a last notice.
 */
#include "localmp/notices/LocalMpLinkWatch.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "fight/engine/KRN.h"
#include "game/GameManager.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/notices/PanelPopupMultiplayerStatus.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/session/MatchEndings.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

using Message = PanelPopupMultiplayerStatus::Message;

void LocalMpLinkWatch::Describe(Fields& f)
{
    SKIPPED(f, m_isFrozen, m_hasPausedEngine, m_notOwedAt, m_lastSilence, m_pausedHeardAt, m_isPausedPeerGone,
            m_retryShownUntil, m_radiosAtStart, m_ownLoss, m_nextRadioReadAt, m_notice);
}

void LocalMpLinkWatch::OnFrame()
{
    LocalMpSessionService* session = LocalMpMatchContext::Session;
    if (!session) return ResumeFight();
    // Must run before the checks below, since both depend on m_isPausedPeerGone.
    FollowPause(*session);
    const bool isHeard = session->Link().SecondsSincePeerPacket() <= LocalMpQaSwitches::Get().SnapshotGapSeconds;
    // Reported before ShouldFreeze reads the session's state, so that a change of state can end
    // the freeze in this same frame.
    if (m_isFrozen && isHeard && !m_isPausedPeerGone) session->NotePeerResponsive();
    ShouldFreeze(*session) ? Freeze(*session) : ResumeFight();
    if (m_isFrozen) ShowNotice(*session);
}

// --- Silence

/// Whether a fight runs in which both devices must send messages all the time.
static bool ExpectsMessages()
{
    return !LocalMpMatchContext::MatchCompleted() && !LocalMpMatchContext::EndingLocalMpFight &&
           LocalMpMatchContext::FightIsLive && GameManager::m_state == eGameState::GAME && KRN::gameRunning &&
           KRN::p1ControlsScript && KRN::p2ControlsScript;
}

bool LocalMpLinkWatch::ShouldFreeze(const LocalMpSessionService& session)
{
    if (!LocalMpMatchContext::IsMatchLiveOrStalled()) return false;
    const bool isReconnecting = session.State() == LocalMpSessionState::Reconnecting;
    const bool isPaused = session.MatchPaused();
    const bool isGone = isReconnecting || m_isPausedPeerGone;
    if (!ExpectsMessages() || (isPaused && !isGone)) {
        // While silence is allowed, the start of the wait moves along. With a gap of 3 seconds,
        // for example, a fight that goes live 10 seconds after the last packet still gets 3
        // seconds before it freezes.
        m_notOwedAt = Time::UnscaledNow();
        // Read until messages are due, so that a later loss is judged against the radios as they
        // were just before.
        m_radiosAtStart = LocalRadioProbe::Read(session.Link().Kind());
        return false;
    }
    const double gap = LocalMpQaSwitches::Get().SnapshotGapSeconds;
    return isGone || (Time::UnscaledNow() - m_notOwedAt > gap && session.Link().SecondsSincePeerPacket() > gap);
}

/// Measures how long the other device has been silent during a pause, by the session's own clock: that clock hardly
/// moves while this device is asleep, so the sleep doesn't count as silence.
void LocalMpLinkWatch::FollowPause(const LocalMpSessionService& session)
{
    const double silence = session.Link().SecondsSincePeerPacket();
    const bool owesKeepalives = session.MatchPaused() && session.IsLockstepMatch();
    // Silence grows until a packet arrives, so a smaller value than in the last frame means that
    // one came. If that was at 50.0 ticked seconds and nothing follows, the other device counts as
    // gone once the clock passes 52.0.
    if (!owesKeepalives || silence < m_lastSilence) m_pausedHeardAt = session.TickedSeconds();
    m_lastSilence = silence;
    m_isPausedPeerGone = session.TickedSeconds() - m_pausedHeardAt > PausedPeerSilenceSeconds;
}

void LocalMpLinkWatch::Freeze(LocalMpSessionService& session)
{
    // Called in each frame of a freeze, but only the first call acts.
    if (std::exchange(m_isFrozen, true)) return;
    LocalMpMatchContext::LinkFrozen = true;
    // If the engine is paused already, that pause belongs to someone else, and ResumeFight must
    // not lift it.
    m_hasPausedEngine = !KRN::isPaused();
    if (m_hasPausedEngine) KRN::PauseGame(true);
    AudioManager::Instance().PauseAudio(true);
    m_ownLoss = LocalOwnLinkLoss::None;
    session.NotePeerUnreachable();
}

/// Lets the fight go on after the link has returned, unless both players have agreed on a pause.
void LocalMpLinkWatch::ResumeFight()
{
    if (!std::exchange(m_isFrozen, false)) return;
    LocalMpMatchContext::LinkFrozen = false;
    if (m_notice) m_notice->ClosePopup(true);
    VellumOwnsLinkOverlay = false;
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    // The freeze is over, but the agreed pause isn't: sound and engine stay paused.
    if (session && session->MatchPaused()) return;
    AudioManager::Instance().PauseAudio(false);
    if (m_hasPausedEngine && KRN::isPaused()) KRN::PauseGame(false);
}

// --- What the player reads

LocalMpLinkWatch::Words LocalMpLinkWatch::WhyFrozen()
{
    // The first reason that applies wins: a retry just requested, then a loss on this device, then
    // the silence of the other one.
    if (Time::UnscaledNow() < m_retryShownUntil) return {"k_MP_LINK_RECONNECTING_TITLE", "k_MP_LINK_RETRYING"};
    if (m_ownLoss == LocalOwnLinkLoss::Network) return {"k_POP_NETWORK_HEADER", "k_MP_LINK_WIFI_LOST"};
    if (m_ownLoss == LocalOwnLinkLoss::Bluetooth) return {"k_POP_NETWORK_HEADER", "k_MP_LINK_BLUETOOTH_OFF"};
    if (LocalMpMatchContext::IsPresenterOrStalled()) return {"k_MP_LINK_RECONNECTING_TITLE", "k_MP_LINK_HOST_LOST"};
    return {"k_MP_LINK_WAITING_TITLE", "k_MP_LINK_PEER_NOT_RESPONDING"};
}

void LocalMpLinkWatch::ShowNotice(LocalMpSessionService& session)
{
    constexpr double radioSeconds = 1.0, retrySeconds = 2.0;
    // The radios are read once a second, while the text is refreshed in each frame. The initial 0
    // makes the first read immediate.
    if (Time::UnscaledNow() >= m_nextRadioReadAt) {
        m_nextRadioReadAt = Time::UnscaledNow() + radioSeconds;
        const LocalTransportKind kind = session.Link().Kind();
        m_ownLoss = LocalRadioProbe::Decide(kind, m_radiosAtStart, LocalRadioProbe::Read(kind));
    }
    const Words why = WhyFrozen();
    // An open notice only gets new text. Its buttons stay as they were when it opened, so a retry
    // that becomes possible later adds none.
    if (m_notice) return m_notice->SetText(Texts::Get(why.title), Texts::Get(why.text));
    Message message{.title = Texts::Get(why.title), .text = Texts::Get(why.text), .isWaiting = true};
    message.no = {"k_MP_BUTTON_END_MATCH", [] {
                      // The session is looked up when the button is pressed, since it may have
                      // ended while the notice was open.
                      if (LocalMpMatchContext::Session) LocalMpMatchContext::Session->QuitMatch();
                  }};
    if (session.CanRetryLink())
        message.yes = {"k_BUTTON_RETRY", Bind(this, [this] {
                           m_retryShownUntil = Time::UnscaledNow() + retrySeconds;
                           if (LocalMpMatchContext::Session) LocalMpMatchContext::Session->RequestLinkRetry();
                       })};
    m_notice = Popups::Open<PanelPopupMultiplayerStatus>(message);
    if (m_notice) m_notice->restrictBackbutton = true;
    // If the popup couldn't be opened, the flag stays false and other dialogs aren't held back;
    // the next frame tries again.
    VellumOwnsLinkOverlay = static_cast<bool>(m_notice);
}

/// The text for the end of a session. A status that isn't known is shown as it is.
static std::string EndText(const std::string& status)
{
    if (status.empty()) return Texts::Get("k_MP_MATCH_ENDED");
    const auto* known = std::ranges::find(MatchEndings::All, status, &MatchEnding::status);
    return known == std::end(MatchEndings::All) ? status : Texts::Get(known->text);
}

void LocalMpLinkWatch::HoldFightExitUntilNoticeClosed(const std::string& status, std::function<void()> leaveFight)
{
    // Closes the link notice and lifts the freeze first. The engine is then paused again, so that
    // the fight doesn't run on behind the last notice.
    ResumeFight();
    if (KRN::gameRunning && !KRN::isPaused()) KRN::PauseGame(true);
    const auto notice = Popups::Open<PanelPopupMultiplayerStatus>(Message{
        .title = Texts::Get("k_MP_MATCH_OVER_TITLE"), .text = EndText(status), .no = {"k_BUTTON_OK", leaveFight}});
    // Without a notice there is no button to press, so the fight is left at once.
    if (!notice) leaveFight();
}
