// The list of team managers: first the player's, then those whom the player can still win. A tap chooses a manager; a
// second tap opens the manager's details.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/eTeamManagerName.h"

#include <functional>
#include <vector>

class Grid;
class PanelMenuMgrListObject;
class PanelSquadManagerObject;

class PanelSquadManagers : public Component
{
public:
    Ref<PanelSquadManagerObject> manager; // the chosen manager
    Ref<Grid> gridManager;
    std::function<void(eTeamManagerName)> OnMgrInfoSelect;

    void Describe(Fields& f) override;
    void Fill();
    void OnButton_Details() { OnMgrInfoSelect(m_chosen); }
    void OnButton_Info();

private:
    void ShowChosen();

    std::vector<PanelMenuMgrListObject*> m_cards;
    eTeamManagerName m_chosen = eTeamManagerName::NONE;
};
