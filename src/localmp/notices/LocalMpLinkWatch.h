// Watches the link while a match between two devices runs. When nothing arrives from the other device, the fight stands
// still until it is heard again; the player reads why, and may end the match. When the match ends without a winner, the
// player reads the reason before returning to the menu.
#pragma once

#include "engine/scene/Component.h"
#include "localmp/transports/LocalRadioProbe.h"

#include <functional>
#include <string>

class LocalMpSessionService;
class PanelPopupMultiplayerStatus;

class LocalMpLinkWatch : public Component
{
public:
    /// During a pause, in which keepalives are sent regularly, the other device counts as gone after this silence.
    static constexpr double PausedPeerSilenceSeconds = 2.0;

    /// Whether a notice about the link lies over the fight. Other dialogs that wait for the other player then stay
    /// closed.
    static inline bool VellumOwnsLinkOverlay = false;

    /// Leaves the fight once the player has read why it is over.
    void HoldFightExitUntilNoticeClosed(const std::string& status, std::function<void()> leaveFight);
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    struct Words
    {
        const char* title;
        const char* text;
    };
    bool ShouldFreeze(const LocalMpSessionService& session);
    void FollowPause(const LocalMpSessionService& session);
    void Freeze(LocalMpSessionService& session);
    void ResumeFight();
    void ShowNotice(LocalMpSessionService& session);
    Words WhyFrozen();

    bool m_isFrozen = false;
    bool m_hasPausedEngine = false;
    double m_notOwedAt = 0.0; // the last time at which the other device was allowed to be silent
    double m_lastSilence = 0.0, m_pausedHeardAt = 0.0;
    bool m_isPausedPeerGone = false;
    double m_retryShownUntil = 0.0;
    LocalRadioState m_radiosAtStart;
    LocalOwnLinkLoss m_ownLoss = LocalOwnLinkLoss::None;
    double m_nextRadioReadAt = 0.0;
    Ref<PanelPopupMultiplayerStatus> m_notice;
};
