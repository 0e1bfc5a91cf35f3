// The player's story: which fight comes next, and the way to it.
#pragma once

#include "ui/framework/PanelBase.h"

class CharacterDetails;
class Grid;
class Label;
class PanelMenuSquadObject;
class StoryModeProgressionData;
struct SquadInfo;

// At rest: seasons, their episodes and maps, and what is said before a fight.
class PanelMenuStory : public PanelBase
{
public:
    Ref<SceneObject> widgetContent;
    Ref<Label> labelNode, labelFight;
    Ref<SceneObject> objEnergy; // while the way to the fight takes some
    Ref<Label> labelEnergy;
    Ref<Grid> gridOpponents;

    void Describe(Fields& f) override;
    void OnButton_Fight();
    /// Others may come along.
    void OnButton_Team();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void ShowNode();
    void OnTeamSelect(const std::vector<SquadInfo>& ids);
    void OnSquadSelect(const std::vector<CharacterDetails*>& fighters);

    std::shared_ptr<StoryModeProgressionData> m_story; // null where there is none to be told
    std::vector<Ref<PanelMenuSquadObject>> m_opponents;
};
