// Shows other players on the map of PanelMenuNodeSelect, and reserves nodes for the player. Two classes derive from
// this one: the first is for maps of wars, the second for all other maps. Maps that nobody shares use the second one,
// too.
#pragma once

#include "screens/nodemap/PanelMenuNodeSelect.h"

class SharedMap : public Component
{
public:
    /// Shows this object if it is made for maps like this one; otherwise hides it.
    virtual void Enable(const PanelMenuNodeSelect::Map& map) = 0;
    virtual void Disable() = 0;
    /// Updates what other players have done. While the map shows the player's own result, the nodes aren't updated.
    virtual void Refresh() = 0;
    /// Reserves the node for the player and calls `then`. If somebody else is fighting there, the player is told so,
    /// and `then` isn't called.
    virtual void GetFightAccessLock(int node, const std::function<void()>& then) = 0;
    /// Lists the players who have come to the node.
    virtual void ShowPlayers(int node) = 0;
    /// Handles a tap on a node; OnSelectMember handles one on a member of the player's team. False if the tap means the
    /// same as on any other map.
    virtual bool OnSelectNode(int) { return false; }
    virtual bool OnSelectMember(int) { return false; }
};
