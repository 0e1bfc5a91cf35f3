// Lets the joiner reverse a special of the host's player, in a match that only the host computes. The host offers each
// chance under a number, which the joiner's answer contains. The joiner has the usual time to press a button, even over
// a slow link: the host's special waits a little longer.
#pragma once

#include "engine/base/Event.h"
#include "fight/kinds/eButton.h"
#include "localmp/protocol/FightMessages.h"

#include <vector>

class LocalMpSessionService;

class LocalMpReversalRelay
{
public:
    // seconds that the host waits for a late answer, once the time for reversing the special is over
    static constexpr float AnswerGraceSeconds = 0.25f;
    // If a chance to reverse is still open so many seconds after AnswerGraceSeconds have passed, something has failed,
    // and the host ends it.
    static constexpr float StuckSlackSeconds = 1.0f;

    std::vector<Connection> BeginAsHost(LocalMpSessionService& session);
    std::vector<Connection> BeginAsJoiner(LocalMpSessionService& session);
    /// Opens and ends the joiner's chances to reverse a special. Called once a frame.
    void Tick();
    /// On the joiner's device: sends the button as the answer to a chance of reversing a special. False if it is an
    /// ordinary press.
    bool AnswerReverseFromPresenter(eButton button);

private:
    // --- On the host
    void OpenOffer(float seconds);
    void CloseOffer(int reason);
    void HandleAnswer(const LocalMpProtocol::ReversalAnswerPayload& answer);
    void TickHost();
    // --- On the joiner's device
    void HandleOffer(const LocalMpProtocol::ReversalOfferPayload& offer);
    void HandleClose(const LocalMpProtocol::ReversalClosePayload& close);
    void TickPresenter();
    void Answer(int choice, eButton button = eButton::MAX, const std::string& cardKey = {});

    LocalMpSessionService* m_session = nullptr;
    int m_offers = 0; // how many chances to reverse a special the host has offered
    int m_openId = 0; // number of the chance to reverse a special that is open now; 0: there is none
    double m_openedAt = 0.0;
    float m_seconds = 0.0f; // how long the joiner can reverse the special, in seconds
};
