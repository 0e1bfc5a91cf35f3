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
class ProgressBar;
class TeamManager;

class PanelMenuMgrInfoDetails : public PanelBase
{
public:
    Ref<PanelSquadManagerObject> manager;
    Ref<Label> labelRank, labelLevel, labelExperience;
    // the manager's present experience, and behind it the experience after the training
    Ref<ProgressBar> barExperience, barExperienceProj;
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
    /// Shows the manager as he would be with `xp` more experience.
    void RefreshManager(int xp);
    void ShowTraining();

    std::shared_ptr<TeamManager> m_manager; // the player's manager, or a copy of one whom the player doesn't have
    bool _managerOwned = false;
};
