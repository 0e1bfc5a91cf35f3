// One team manager, the player's or one whom he lacks: his power, and all that makes him better.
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
    Ref<ProgressBar> barExperience, barExperienceProj;  // now, and behind it with what is chosen
    Ref<Label> labelStatsName, labelStats, labelRating; // his power
    Ref<PanelSquadTraining> panelRightUpgrade;
    Ref<SceneObject> objUnowned; // in place of the training

    std::function<void(Celebration)> celebrate; // the screen around it does

    void Describe(Fields& f) override;
    /// False where nobody is known by that name.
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
    /// As he would be with so much more experience.
    void RefreshManager(int xp);
    void ShowTraining();

    std::shared_ptr<TeamManager> m_manager; // the player's own, or a copy of somebody's whom he lacks
    bool _managerOwned = false;
};
