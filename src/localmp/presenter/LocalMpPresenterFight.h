// A match that only the host computes, for devices that can't compute the same fight. The host's device sends how the
// fight looks; the joiner's shows it and sends what its player does. LocalMpSnapshotSender and LocalMpSnapshotApplier
// contain what only one of the two needs. Developers choose such a match in the lobby, see LocalMpRollbackBadge.
#pragma once

#include "engine/scene/Component.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/QuickTimeEvents.h"
#include "localmp/presenter/LocalMpReversalRelay.h"
#include "localmp/presenter/LocalMpSnapshotApplier.h"
#include "localmp/presenter/LocalMpSnapshotSender.h"
#include "localmp/protocol/FightMessages.h"

class LocalMpSessionService;

class LocalMpPresenterFight : public Component, private Decisions::Exchange
{
public:
    // On the host: number of steps that the fight has run, and number of steps since the last press of either player.
    // Steps during a pause don't count.
    static inline int Steps = 0;
    static inline int StepsWithoutPress = 0;

    /// Starts to send or to show the fight, once both players may act. Ends with the fight's scene.
    static void Begin(LocalMpSessionService& session);

    void OnFixedStep() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    // --- On the host

    void BeginAsHost();
    void SendWhatIsShown();
    void ApplyPress(const LocalMpProtocol::InputFramePayload& press);
    void ReconcileHeld(int heldMask);
    void ApplyVerdict(const LocalMpProtocol::QteVerdictPayload& verdict);
    void EndEventOfLostPlayer();
    void SendQuickTimeEvent();
    void SendAvailableCards();

    // --- On the joiner's device

    void BeginAsJoiner();
    void Send(const Decision& decision) override;
    void ApplyDecisions() override {} // empty, since the host carries the moves out
    void SendButton(eButton button);
    void SendPress(eButton button, bool isPressed, const std::string& direction = {});
    void SendLatestPresses();
    void ShowEvent(const LocalMpProtocol::QteStartPayload& start);
    static void ShowSpecial(const LocalMpProtocol::SpecialPresentationPayload& told);

    LocalMpSessionService* m_session = nullptr;
    std::vector<Connection> m_hears;

    LocalMpReversalRelay m_reversals;
    int m_heldMask = 0; // on the host's device: the buttons that the joiner holds, as far as the host knows
    bool m_hasToldMoment = false;

    LocalMpSnapshotSender m_sender;
    RunningQuickTimeEvent m_toldEvent;
    int m_eventId = 0;
    int m_lostEventId = 0; // the quick-time event that was ended because the link broke
    int m_barSteps = 0;    // number of steps for which the damage bar has run
    std::array<std::vector<std::string>, 2> m_toldCards;

    LocalMpSnapshotApplier m_applier;
    LocalMpProtocol::InputBurstPayload m_latest;
    int m_presses = 0;
    int m_resendsLeft = 0;
    double m_nextResendAt = 0.0, m_nextHeartbeatAt = 0.0;
};
