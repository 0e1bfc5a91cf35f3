// After a match between two devices: tells each player whether the other one wants another one. Once both do, the match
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
        Waiting, // for the other one's answer
        Over     // there is none
    };
    Talk Wanted() const;
    void Invite();
    void TellWhy(const char* text);

    Talk m_talk = Talk::None;
    Ref<ResultsScreen> m_results;
    Ref<PanelPopupMultiplayerStatus> m_notice;
};
