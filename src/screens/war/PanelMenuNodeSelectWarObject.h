// What a war adds to PanelMenuNodeSelect: who defends each node, who stands there and who fights, the way from the one
// map to the other, and, until the battle, how defenders are put up.
//
// Whoever changes the defence holds its lock, so that two members don't do it at once. He gets it with his first tap,
// and gives it back when he saves or leaves, or his time is up: what he has placed is saved then, too.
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
    /// What is known of both sides by now. While the map shows what he has done, its nodes wait.
    void Refresh();
    /// What he has changed is told the others.
    void DisableWar();

    /// A tap on a node of the defence: somebody comes there, or goes elsewhere.
    void OnSelectPlacementNode(int node);
    /// A tap on one of the player's team. False where nobody is put up any more.
    bool OnSelectDefender(int slot);
    /// Nobody else may fight there meanwhile. Where somebody does, he is told so and nothing follows.
    void GetFightAccessLock(int node, const std::function<void()>& then);
    /// He reads why he can't fight there.
    static void TellWhyNot(int node);

    /// Who has come there.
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
    int m_slot = -1;   // who of his team is next
    int m_picked = -1; // or from which node somebody goes elsewhere
    Connections m_listening;
};
