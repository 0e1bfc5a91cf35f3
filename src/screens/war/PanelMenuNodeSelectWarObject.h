// Adds to PanelMenuNodeSelect what maps of wars need: the defender of each node, who is there and who is fighting, the
// button to the other map, and before the battle the placing of defenders.
//
// A lock makes sure that only one member at a time changes the defence. A player gets it with the first tap, and gives
// it back by saving, by leaving, or when the time is over. The changes are saved in each of these cases.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class CountdownLabel;
class Label;

class PanelMenuNodeSelectWarObject : public Component
{
public:
    Ref<SceneObject> buttonWarToggleMap;
    Ref<Label> labelWarToggleMap;
    Ref<SceneObject> buttonSave;
    Ref<CountdownLabel> labelEditTimeRemaining;

    void Describe(Fields& f) override;
    void EnableWar(bool isDefence);
    /// Updates what is known of both sides. While the map shows the result of the player's fight, its nodes wait.
    void Refresh();
    /// Also saves the player's changes of the defence.
    void DisableWar();

    /// Places a defender on a node, or moves the one who is there.
    void OnSelectPlacementNode(int node);
    /// Chooses a defender by a tap on the player's team. False if defenders can't be placed any more.
    bool OnSelectDefender(int slot);
    /// Reserves the node for the player and calls `then`. If somebody else is fighting there, the player is told so,
    /// and `then` isn't called.
    void GetFightAccessLock(int node, const std::function<void()>& then);
    /// Tells the player why they can't fight at the node.
    static void TellWhyNot(int node);

    /// Lists the players who have come to the node.
    void ShowPlayers(int node) const;

    void OnButton_WarToggleMap();
    void OnButton_EditWarTeam();

private:
    bool GetEditAccessLock();
    void PlaceOn(int node);
    void Choose(int slot);
    void ShowEdit();
    void ShowAdvice() const;
    void RefreshDefence();
    void OnRefreshWarNodes();
    void ShowTeam();

    bool m_isDefence = false;
    int m_slot = -1;   // the slot of the defender who is placed next; -1: none
    int m_picked = -1; // the node whose defender is moved next; -1: none
    Connections m_listening;
};
