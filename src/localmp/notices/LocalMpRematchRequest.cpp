/*
 * Compares the wishes of both players for a rematch with what was last shown, and changes the
 * screen when the two differ. Wanted reads the session and reduces it to one Talk value; OnFrame
 * remembers that value in m_talk and acts once for each change. An invitation or a reason opens a
 * dialog, while waiting only changes the results screen. The dialogs' answers go back to the
 * session, whose new state Wanted reads in a later frame.
 */
#include "localmp/notices/LocalMpRematchRequest.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Scenes.h"
#include "fight/hud/results/ResultsScreen.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/notices/PanelPopupMultiplayerStatus.h"
#include "localmp/session/LocalMpSessionService.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

using Message = PanelPopupMultiplayerStatus::Message;

void LocalMpRematchRequest::Describe(Fields& f) { SKIPPED(f, m_talk, m_results, m_notice); }

LocalMpRematchRequest::Talk LocalMpRematchRequest::Wanted() const
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    if (!session || !session->MatchCompleted() || UIManager::GetStateGame() != UIManager::GameState::RESULTS)
        return Talk::None;
    // The order of these checks decides which state wins. A broken link or a refusal overrules the
    // player's own request, so nobody waits for an answer that can't come. The own request
    // overrules that of the other player, so someone who has accepted an invitation is shown as
    // waiting and isn't asked again.
    const bool isAlone = session->State() != LocalMpSessionState::InMatch;
    if (isAlone || !session->RematchDeclineReason().empty()) return Talk::Over;
    if (session->Local().wantsRematch) return Talk::Waiting;
    return session->Remote().wantsRematch ? Talk::Invitation : Talk::None;
}

void LocalMpRematchRequest::OnFrame()
{
    const Talk talk = Wanted();
    if (talk == m_talk) return;
    const Talk before = std::exchange(m_talk, talk);
    // This must be read before the dialog is closed below. A dialog that was answered has closed
    // itself before its action runs, so one that is still open here belongs to an invitation
    // without an answer. Closing it here carries out neither answer.
    const bool wasOpen = m_notice && m_notice->IsOpen();
    if (m_notice) m_notice->ClosePopup(true);
    const auto screens = Scenes::FindComponents<ResultsScreen>();
    const auto shown = std::ranges::find_if(screens, [](const ResultsScreen* screen) { return screen->GetActive(); });
    m_results = shown == screens.end() ? nullptr : *shown;
    if (!m_results || UIManager::GetStateGame() != UIManager::GameState::RESULTS) return;
    const LocalMpSessionService& session = *LocalMpMatchContext::Session;
    const std::string& reason = session.RematchDeclineReason();
    if (talk == Talk::Invitation) Invite();
    if (talk == Talk::Waiting) m_results->ShowNext("k_MP_REMATCH_WAITING", false);
    // If the link is gone without a reason, or the reason is neither of these two, the player is
    // told that the opponent has left.
    if (talk == Talk::Over)
        ShowReason(reason == "timeout"    ? "k_MP_REMATCH_TIMEOUT_OPPONENT"
                   : reason == "rejected" ? "k_MP_REMATCH_REJECTED"
                                          : "k_MP_OPPONENT_LEFT");
    // the invitation has ended before the player answered it
    if (talk == Talk::None && before == Talk::Invitation && wasOpen)
        ShowReason(session.Remote().declinedRematch ? "k_MP_OPPONENT_LEFT" : "k_MP_REMATCH_TIMEOUT_SELF");
}

void LocalMpRematchRequest::Invite()
{
    m_notice = Popups::Open<PanelPopupMultiplayerStatus>(
        Message{.title = Texts::Get("k_MP_POPUP_TITLE"),
                .text = Texts::Format("k_MP_REMATCH_REQUEST", LocalMpMatchContext::Session->Info().OpponentName()),
                .no = {"k_BUTTON_REJECT", Bind(this,
                                               [this] {
                                                   LocalMpMatchContext::Session->DeclineRematch(true);
                                                   if (m_results) m_results->OnButton_Continue();
                                               })},
                .yes = {"k_BUTTON_ACCEPT", [] { LocalMpMatchContext::Session->RequestRematch(); }}});
    if (m_notice) m_notice->restrictBackbutton = true;
}

/// Tells the player why there is no rematch, and then closes the results.
void LocalMpRematchRequest::ShowReason(const char* text)
{
    m_notice = Popups::Open<PanelPopupMultiplayerStatus>(
        Message{.title = Texts::Get("k_MP_POPUP_TITLE"),
                .text = Texts::Format(text, LocalMpMatchContext::Session->Info().OpponentName()),
                .no = {"k_BUTTON_OK", Bind(this, [this] {
                           if (m_results) m_results->OnButton_Continue();
                       })}});
}
