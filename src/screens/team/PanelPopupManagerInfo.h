// A team manager: his card, his own power, and what it does. The opener hears the left button for another one in his
// place.
//
//     Popups::Ask<PanelPopupManagerInfo>("", Bind(this, &PanelMenuSquadSelectTeam::OnPopupManagerInfo), manager, true);
#pragma once

#include "ui/framework/PopUpBase.h"

class Grid;
class Label;
class PanelMenuMgrListObject;
class TeamManager;

// At rest: his own page, and that of his abilities.
class PanelPopupManagerInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<PanelMenuMgrListObject> card;
    Ref<Label> labelBoostName, labelStats, labelStatsDescription;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonSwap;

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager, bool teamSelect);
    void OnButton_Stats();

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
