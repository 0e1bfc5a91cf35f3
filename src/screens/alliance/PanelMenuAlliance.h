// The alliance's page. Players without an alliance can join or found one; members see their own. Players who have only
// signed in through the social network needn't choose a name first, since others see their first name.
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
    Ref<PanelBase> panelPopupSearch; // lets members look at other alliances
    Ref<Label> labelOffline;         // why there are no alliances

    static PanelMenuAlliance* Instance() { return _instance.Get(); }
    eAllianceState State() const { return _state; }

    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    static inline auto& _instance = *new Ref<PanelMenuAlliance>;

    /// The view to show: LOCKED if the player can't use alliances yet, or isn't logged in.
    static eAllianceState ViewToShow();
    void ChangeState(eAllianceState newState, bool instant);
    void ShowLocked(bool instant);
    Routine DelayedGetClanMembers();
    void OnAllianceLeave();
    void OnAllianceBack();

    eAllianceState _state = eAllianceState::NONE;
    RoutineHandle m_refreshing;
};
