// Adds to PanelMenuNodeSelect what maps of wars need: the defender of each node, the members who are there or are
// fighting, the button to the other map, and before the battle the placing of defenders.
//
// A lock makes sure that only one member at a time changes the defence. A player gets the lock with the first tap, and
// gives it back by saving, by leaving, or when the time is over. The changes are saved in each of these cases.
#pragma once

#include "engine/base/Connections.h"
#include "screens/nodemap/SharedMap.h"

class CountdownLabel;
class Label;

class PanelMenuNodeSelectWarObject : public SharedMap
{
public:
    Ref<SceneObject> buttonWarToggleMap;
    Ref<Label> labelWarToggleMap;
    Ref<SceneObject> buttonSave;
    Ref<CountdownLabel> labelEditTimeRemaining;

    void Describe(Fields& f) override;
    void Enable(const PanelMenuNodeSelect::Map& map) override;
    void Refresh() override;
    /// Hides the object, and saves the player's changes of the defence.
    void Disable() override;
    void GetFightAccessLock(int node, const std::function<void()>& then) override;
    void ShowPlayers(int node) override;
    /// On the map of the defence, places a defender on the node, or moves the one who is there.
    bool OnSelectNode(int node) override;
    /// Chooses a defender, unless defenders can't be placed any more.
    bool OnSelectMember(int slot) override;
    /// Tells the player why they can't fight at the node.
    static void ExplainClosedNode(int node);

    void OnButton_WarToggleMap();
    void OnButton_EditWarTeam();

private:
    bool GetEditAccessLock();
    void OnSelectPlacementNode(int node);
    void PlaceOn(int node);
    void Choose(int slot);
    void ShowEditTime();
    void ShowAdvice() const;
    void RefreshDefence();
    void OnRefreshWarNodes();
    void ShowTeam();

    bool m_isDefence = false;
    int m_slot = -1;   // the slot of the defender who is placed next; -1: none
    int m_picked = -1; // the node whose defender is moved next; -1: none
    Connections m_listening;
};
