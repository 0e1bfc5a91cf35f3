// After a match between two devices: tells each player whether the other one wants a rematch. Once both do, the match
// begins anew by itself.
#pragma once

#include "engine/scene/Component.h"

class PanelPopupMultiplayerStatus;
class ResultsScreen;

class LocalMpRematchRequest : public Component
{
public:
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    enum class Talk : int
    {
        None,
        Invitation,
        Waiting, // waiting for the other player's answer
        Over     // there will be no rematch
    };
    Talk Wanted() const;
    void Invite();
    void ShowReason(const char* text);

    Talk m_talk = Talk::None;
    Ref<ResultsScreen> m_results;
    Ref<PanelPopupMultiplayerStatus> m_notice;
};
