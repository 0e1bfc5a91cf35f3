// Lets the joiner reverse a special of the host's player, in a match that only the host computes. The joiner sees the
// buttons for the usual time, and answers with the offer's number. A slow link takes none of that time: the host's
// special waits a little longer.
#pragma once

#include "engine/base/Event.h"
#include "fight/kinds/eButton.h"
#include "localmp/protocol/FightMessages.h"

#include <vector>

class LocalMpSessionService;

class LocalMpReversalRelay
{
public:
    static constexpr float AnswerGraceSeconds = 0.25f; // seconds that the host waits for an answer after the window
    static constexpr float StuckSlackSeconds = 1.0f;   // further seconds after which the offer is given up

    std::vector<Connection> BeginAsHost(LocalMpSessionService& session);
    std::vector<Connection> BeginAsJoiner(LocalMpSessionService& session);
    /// Opens and ends the joiner's chances to reverse a special. Called once a frame.
    void Tick();
    /// On the joiner's device: sends the button as the answer to an open offer. False if it is an ordinary press.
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
    int m_offers = 0; // how many offers the host has made
    int m_openId = 0; // number of the open offer; 0: none is open
    double m_openedAt = 0.0;
    float m_seconds = 0.0f; // how long the window stays open
};
