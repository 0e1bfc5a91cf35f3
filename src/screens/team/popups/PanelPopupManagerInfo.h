// A team manager: his card, his own power, and what it does; from here the player gets to all that he is. The opener
// hears the left button for another one in his place.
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
    Ref<SceneObject> buttonAbilities;              // of those who give any
    Ref<SceneObject> buttonActions, buttonDetails; // one of them, in a match or in the menu

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager, bool teamSelect);
    void OnButton_Stats();
    void OnButton_Abilities();
    void OnButton_Actions();
    void OnButton_Details();

private:
    std::shared_ptr<const TeamManager> m_manager;
};

/// How strong his power is, and how strong it can become.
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
