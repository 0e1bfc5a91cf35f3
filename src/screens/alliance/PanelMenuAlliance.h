// The page of the alliance. Whoever is in none finds or founds one here; members are at home.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

enum class eAllianceState : int
{
    NONE = -2,
    LOCKED,
    JOIN,
    HOME
};

class Label;

class PanelMenuAlliance : public PanelMenuAllianceBase
{
public:
    Ref<PanelBase> panelJoin, panelHome;
    Ref<PanelBase> panelPopupSearch; // other alliances, for members
    Ref<Label> labelOffline;         // why there are none

    static PanelMenuAlliance* Instance() { return _instance.Get(); }
    eAllianceState State() const { return _state; }

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    static inline auto& _instance = *new Ref<PanelMenuAlliance>;

    /// Whoever may not play it yet, or is nobody the servers know, is told so.
    static eAllianceState Face();
    void ChangeState(eAllianceState newState, bool instant);
    void ShowLocked(bool instant);
    Routine DelayedGetClanMembers();
    void OnAllianceLeave();
    void OnAllianceBack();

    eAllianceState _state = eAllianceState::NONE;
    RoutineHandle m_refreshing;
};
