// Watches the link while a match between two devices runs. When nothing comes from the other one, the fight stands
// still until he is heard again, and the player reads why, and may end it. When the match ends without a winner, he
// reads that before he is taken back to the menu.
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
    static constexpr double PausedPeerSilenceSeconds = 2.0; // in a pause, in which keepalives come all the time

    /// Its notice lies over the fight: other dialogs that wait for the other player stay away.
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
    void Thaw();
    void ShowNotice(LocalMpSessionService& session);
    Words WhyFrozen();

    bool m_isFrozen = false;
    bool m_hasPausedEngine = false;
    double m_notOwedAt = 0.0; // when nothing had to come from the other one
    double m_lastSilence = 0.0, m_pausedHeardAt = 0.0;
    bool m_isPausedPeerGone = false;
    double m_retryShownUntil = 0.0;
    LocalRadioState m_radiosAtStart;
    LocalOwnLinkLoss m_ownLoss = LocalOwnLinkLoss::None;
    double m_nextRadioReadAt = 0.0;
    Ref<PanelPopupMultiplayerStatus> m_notice;
};
