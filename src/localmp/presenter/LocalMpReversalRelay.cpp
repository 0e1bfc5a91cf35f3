/*
 * Lets the joiner reverse a special of the host's fighter although the fight is computed on the
 * host. When the reversal window opens there, OpenOffer sends a numbered offer; the joiner's
 * device shows the window and sends one answer, and the host then makes the press or lets the
 * special go on. Both sides keep the number of the open offer in m_openId, where 0 means none. It
 * is cleared as soon as an offer is closed or answered, which keeps late or repeated messages from
 * having an effect.
 */
#include "localmp/presenter/LocalMpReversalRelay.h"

#include "core/helpers/StringIdentifier.h"
#include "determinism/services/Det.h"
#include "engine/scene/Time.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/Reversals.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "localmp/session/LocalMpSessionService.h"

#include <algorithm>
#include <cmath>

using namespace LocalMpProtocol;

namespace {

constexpr const char* windowOfSpecial = StringIdentifier::FUNCTION_REVERSAL_WINDOW_END;

MoveSetScript& HostsMoves() { return *KRN::p1ControlsScript->myMoveSetScript; }

void EndWindowIn(float seconds)
{
    Det::Scheduler().Schedule(&HostsMoves(), windowOfSpecial,
                              {&HostsMoves(), &MoveSetScript::ReversalResponseWindow_End}, seconds);
}

/// Ends the time in which the special can be reversed, so that the joiner's buttons disappear.
void HideWindow()
{
    // If the window is already closed, there is nothing to do. Otherwise its planned end is
    // cancelled before it is closed, so that this end can't come later and cut short another
    // window.
    if (!HostsMoves().IsReversible()) return;
    Det::Scheduler().Cancel(&HostsMoves(), windowOfSpecial);
    if (KRN::p1ControlsScript->m_callBackMgr) KRN::p1ControlsScript->m_callBackMgr->OnReversalWindowClose();
}

float EnergyOf(const ControlsScript& fighter)
{
    const EnergySystem* energy = fighter.MyEnergySystem();
    return energy ? energy->m_energy : 0.0f;
}

/// The button of a card with which the fighter can reverse the special, and which the fighter can pay for; MAX if there
/// is none.
eButton ButtonOf(const ControlsScript& fighter, const std::string& cardKey)
{
    for (eButton button : Reversals::Offered(fighter))
        if (const Ptr<Card> card = fighter.GetMyMoveMap()->GetCard(button); card && card->m_key == cardKey)
            return button;
    return eButton::MAX;
}

// Gives the reason for a window that closed by itself in the fight. Results other than these two
// count as the end of the move.
int ReasonFor(eReversalResult result)
{
    return result == eReversalResult::SUCCESS   ? ReversalClosePayload::ReasonSucceeded
           : result == eReversalResult::REVERSE ? ReversalClosePayload::ReasonReversed
                                                : ReversalClosePayload::ReasonMoveEnded;
}

}

void LocalMpReversalRelay::Tick()
{
    if (m_openId != 0) m_session->IsHost() ? TickHost() : TickPresenter();
}

// --- On the host

std::vector<Connection> LocalMpReversalRelay::BeginAsHost(LocalMpSessionService& session)
{
    m_session = &session;
    std::vector<Connection> hears;
    hears.push_back(session.On<ReversalAnswerPayload>().Connect([this](auto& answer) { HandleAnswer(answer); }));
    CallBackManager* moments = KRN::p1ControlsScript->m_callBackMgr.Get();
    if (!moments) return hears;
    hears.push_back(moments->Del_OnReversalWindowOpen.Connect([this](float seconds) { OpenOffer(seconds); }));
    // This also runs when the window closes because of an answer. CloseOffer has cleared m_openId
    // by then, so no second message is sent.
    hears.push_back(moments->Del_OnReversalWindowClose.Connect(
        [this] { CloseOffer(ReasonFor(KRN::p1ControlsScript->special.m_reversalResult)); }));
    return hears;
}

void LocalMpReversalRelay::OpenOffer(float seconds)
{
    // A new window replaces an offer that is still open, and the joiner must hear of that before
    // the new offer arrives.
    CloseOffer(ReversalClosePayload::ReasonSuperseded);
    const ControlsScript& attacker = *KRN::p1ControlsScript;
    const Ptr<Card> card = attacker.GetCurrentCard();
    if (!card || seconds <= 0.0f || Reversals::AreForbiddenBy(attacker)) return;
    // If the attacker's current move is itself a reversal, the joiner is offered the chance to
    // reverse that reversal.
    const bool isAnswer =
        attacker.currentMove && attacker.currentMove->m_reversalType == eReversalResult::REACTION_REVERSE;
    const ReversalOfferPayload offer{.offerId = ++m_offers,
                                     .attackerSlot = 1,
                                     .attackerCardKey = card->m_key,
                                     .windowSeconds = seconds,
                                     .kind = isAnswer ? ReversalOfferPayload::KindReversalOfReversal
                                                      : ReversalOfferPayload::KindOpening,
                                     .hostDefenderEnergy = EnergyOf(*KRN::p2ControlsScript)};
    // If the offer can't be sent, nothing is remembered and the window isn't extended, so the
    // special runs as if there were no offer.
    if (!m_session->Send(offer)) return;
    m_openId = offer.offerId;
    m_openedAt = Time::Now();
    m_seconds = seconds;
    // The host keeps its window open longer than the joiner's, so that an answer given at the last
    // moment still arrives in time.
    EndWindowIn(seconds + AnswerGraceSeconds);
}

void LocalMpReversalRelay::CloseOffer(int reason)
{
    if (m_openId != 0) m_session->Send(ReversalClosePayload{.offerId = std::exchange(m_openId, 0), .reason = reason});
}

/// Handles the joiner's answer to the chance of reversing a special. Without a reversal, the special goes on at once.
void LocalMpReversalRelay::HandleAnswer(const ReversalAnswerPayload& answer)
{
    if (m_openId == 0 || answer.offerId != m_openId) return; // the answer is too late, or was sent twice
    const bool isReverse = answer.choice == ReversalAnswerPayload::ChoiceReverse;
    // The host looks the card up among those that it offers itself, and uses its own button for
    // it. A card that isn't among them gives MAX, and the answer is then treated as a rejection.
    const eButton button = isReverse ? ButtonOf(*KRN::p2ControlsScript, answer.cardKey) : eButton::MAX;
    // The offer is closed before the window ends or the press is made, since either may close the
    // window, which would otherwise report another reason.
    CloseOffer(button != eButton::MAX ? ReversalClosePayload::ReasonReversed : ReversalClosePayload::ReasonRejected);
    if (button == eButton::MAX) return EndWindowIn(0.0f);
    Decisions::Make(2, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Press), static_cast<int>(button));
}

void LocalMpReversalRelay::TickHost()
{
    // A last resort for an offer that neither an answer nor the end of the window has closed. The
    // limit lies beyond the planned end of the window by StuckSlackSeconds. If the link breaks,
    // the offer ends without waiting for that limit.
    const bool isStuck = Time::Now() - m_openedAt > m_seconds + AnswerGraceSeconds + StuckSlackSeconds;
    if (!isStuck && m_session->State() != LocalMpSessionState::Reconnecting) return;
    CloseOffer(ReversalClosePayload::ReasonMoveEnded);
    if (HostsMoves().IsReversible()) EndWindowIn(0.0f);
}

// --- On the joiner's device

std::vector<Connection> LocalMpReversalRelay::BeginAsJoiner(LocalMpSessionService& session)
{
    m_session = &session;
    std::vector<Connection> hears;
    hears.push_back(session.On<ReversalOfferPayload>().Connect([this](auto& offer) { HandleOffer(offer); }));
    hears.push_back(session.On<ReversalClosePayload>().Connect([this](auto& close) { HandleClose(close); }));
    return hears;
}

void LocalMpReversalRelay::HandleOffer(const ReversalOfferPayload& offer)
{
    ControlsScript* attacker = KRN::GetControlsScript(offer.attackerSlot);
    const Ptr<MoveMapBase> moves = attacker ? attacker->GetMyMoveMap() : nullptr;
    Ptr<Card> card;
    // The number and the time must be set before Answer can be called below, since Answer sends
    // both.
    m_openId = offer.offerId;
    m_openedAt = Time::Now();
    if (offer.attackerSlot != 1 || !moves || !moves->TryGetCardByKey(offer.attackerCardKey, card))
        return Answer(ReversalAnswerPayload::ChoiceNotEligible);
    attacker->m_currentCard = card;
    attacker->myMoveSetScript->ShowReversalWindow(offer.windowSeconds);
    // The window is shown first, since Offered is asked about the special that is now running. If
    // the joiner has no card for it, the host is told at once and needn't wait for the time to
    // pass.
    if (Reversals::Offered(*KRN::p2ControlsScript).empty()) Answer(ReversalAnswerPayload::ChoiceNotEligible);
}

bool LocalMpReversalRelay::AnswerReverseFromPresenter(eButton button)
{
    const ControlsScript& own = *KRN::p2ControlsScript;
    // Returns false if no offer is open or the button isn't one of those offered. The caller then
    // sends an ordinary press.
    if (m_openId == 0 || std::ranges::count(Reversals::Offered(own), button) == 0) return false;
    Answer(ReversalAnswerPayload::ChoiceReverse, button, own.GetMyMoveMap()->GetCard(button)->m_key);
    return true;
}

// The shown window is the clock here: once it has closed without an answer, the offer is declined.
// Answer clears m_openId, so this happens once for each offer.
void LocalMpReversalRelay::TickPresenter()
{
    // the time for the joiner's answer is over
    if (!HostsMoves().IsReversible()) Answer(ReversalAnswerPayload::ChoiceDecline);
}

void LocalMpReversalRelay::HandleClose(const ReversalClosePayload& close)
{
    // The host also sends a close after the joiner's own answer. By then m_openId is 0 or belongs
    // to a newer offer, whose window must stay open.
    if (close.offerId != m_openId) return;
    m_openId = 0;
    HideWindow();
}

/// Sends the answer to the host, who alone carries it out.
void LocalMpReversalRelay::Answer(int choice, eButton button, const std::string& cardKey)
{
    // The time for which the offer was shown, sent in milliseconds: 1.25 seconds become 1250. It
    // is 0 if the joiner had no choice to make.
    const double shown = choice == ReversalAnswerPayload::ChoiceNotEligible ? 0.0 : Time::Now() - m_openedAt;
    m_session->Send(ReversalAnswerPayload{.offerId = std::exchange(m_openId, 0),
                                          .choice = choice,
                                          .button = static_cast<int>(button),
                                          .cardKey = cardKey,
                                          .joinerEnergy = EnergyOf(*KRN::p2ControlsScript),
                                          .shownMs = static_cast<int>(std::lround(shown * 1000.0))});
    HideWindow();
}
