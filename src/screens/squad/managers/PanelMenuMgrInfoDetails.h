// The details of one team manager, whether the player has him or not: his power, and everything that improves him.
#pragma once

#include "items/kinds/eTeamManagerName.h"
#include "screens/squad/upgrades/Celebration.h"
#include "ui/framework/PanelBase.h"

#include <functional>
#include <memory>

class Label;
class PanelSquadManagerObject;
class PanelSquadTraining;
class TeamManager;
class TrainingLadder;

class PanelMenuMgrInfoDetails : public PanelBase
{
public:
    Ref<PanelSquadManagerObject> manager;
    Ref<TrainingLadder> ladder;
    Ref<Label> labelStatsName, labelStats, labelRating; // the name and strength of the manager's power, and his rating
    Ref<PanelSquadTraining> panelRightUpgrade;
    Ref<SceneObject> objUnowned; // shown in place of the training if the player doesn't have the manager

    // called to celebrate an improvement; set by the screen around this page
    std::function<void(Celebration)> celebrate;

    void Describe(Fields& f) override;
    /// Fills the page with this manager. False if there is no such manager.
    bool InitManager(eTeamManagerName name);
    void OnButton_Abilities();
    void OnButton_PowerAction();
    void OnButton_Stats();
    void OnButton_UnownedManagerOffer();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void Refresh();
    /// Shows the manager's numbers, and how `xp` more experience would change them.
    void RefreshManager(int xp);
    void ShowTraining();

    std::shared_ptr<TeamManager> m_manager; // the player's manager, or a copy of one whom the player doesn't have
    bool _managerOwned = false;
};
