// The player's team managers, with those whom he can still win behind them. A press chooses one, a second one opens
// what can be done for him.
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
    Ref<PanelSquadManagerObject> manager; // the chosen one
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
