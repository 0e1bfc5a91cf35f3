// Shows a team manager: his card, his power and its effect. Buttons lead to all his details. With the left button, the
// player asks to replace him, which the code that opened the popup has to do.
//
//     Popups::Ask<PanelPopupManagerInfo>("", Bind(this, &PanelMenuSquadSelectTeam::OnPopupManagerInfo), manager, true);
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class PanelMenuMgrListObject;
class TeamManager;

class PanelPopupManagerInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<PanelMenuMgrListObject> card;
    Ref<Label> labelBoostName, labelStats, labelStatsDescription;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonSwap;
    Ref<SceneObject> buttonAbilities;              // shown for managers who give abilities
    Ref<SceneObject> buttonActions, buttonDetails; // buttonActions is shown in a match, buttonDetails in the menu

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager, bool teamSelect);
    void OnButton_Stats();
    void OnButton_Abilities();
    void OnButton_Actions();
    void OnButton_Details();

private:
    std::shared_ptr<const TeamManager> m_manager;
};

/// How strong the manager's power is, and how strong it can become.
class PanelPopupManagerStats : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<PanelMenuMgrListObject> card;
    Ref<Label> labelStatsTitle, labelStatsManager;
    Ref<Label> labelPowerStatsValue, labelPowerStatsMax;

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager);
};
