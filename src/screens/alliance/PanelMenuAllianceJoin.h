// The page for players without an alliance, who can join one or found their own.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

enum class eAllianceJoinState : int
{
    NONE = -1,
    JOIN,
    CREATE,
    CHAT
};

class PanelMenuAllianceJoin : public PanelMenuAllianceBase
{
public:
    Ref<PanelBase> panelSearch, panelCreate;
    Ref<PanelBase> panelChat; // private chats, for which the player needs no alliance

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    const Ref<PanelBase>& PanelOf(eAllianceJoinState state) const;
    void ChangeState(eAllianceJoinState newState, bool instant);
    void MarkTalks() const;

    eAllianceJoinState _state = eAllianceJoinState::NONE;
};
