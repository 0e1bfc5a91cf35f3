// The moment in which the joiner may turn a special of the host's player round, in a match that only the host computes.
// The joiner sees his buttons for as long as anybody would, and answers by the offer's number, so a slow link takes
// none of his time: the host's special waits a little longer for him.
#pragma once

#include "engine/base/Event.h"
#include "fight/kinds/eButton.h"
#include "localmp/protocol/FightMessages.h"

#include <vector>

class LocalMpSessionService;

class LocalMpReversalRelay
{
public:
    static constexpr float AnswerGraceSeconds = 0.25f; // after the window
    static constexpr float StuckSlackSeconds = 1.0f;   // after that: no answer comes any more

    std::vector<Connection> BeginAsHost(LocalMpSessionService& session);
    std::vector<Connection> BeginAsJoiner(LocalMpSessionService& session);
    /// Once a frame.
    void Tick();
    /// On the joiner's device: whether the button answers an offer, and is no ordinary press.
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
    int m_offers = 0; // that the host has made
    int m_openId = 0; // 0: none is open
    double m_openedAt = 0.0;
    float m_seconds = 0.0f; // of the window
};
