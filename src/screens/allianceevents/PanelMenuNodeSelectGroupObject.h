// Adds to PanelMenuNodeSelect what maps need that members of an alliance play together: who has come to each node, who
// is fighting there, and what each member has done.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>

class AllianceEventProgressionData;
class CoopEventProgressionData;
class MapProgression;

class PanelMenuNodeSelectGroupObject : public Component
{
public:
    Ref<SceneObject> buttonBG_Info;

    void Describe(Fields& f) override;
    /// Hides the object on maps that aren't played together.
    void EnableGroup(const std::shared_ptr<MapProgression>& way);
    void DisableGroup() { EnableGroup(nullptr); }
    /// Updates what the members have done, but not while the map shows the player's own result.
    void Refresh();
    /// Reserves the node for the player, if the map is a battle group's, and calls `then`. If somebody else is fighting
    /// there, the player is told so, and `then` isn't called.
    void AcquireLockForFight(int node, const std::function<void()>& then);
    /// Lists the players who have been at the node.
    void ShowPlayers(int node);

    /// Lists all players of the group.
    void OnButton_BG_Info();

private:
    void ShowNodes();
    void Follow();

    std::shared_ptr<AllianceEventProgressionData> m_sets; // set on the map of a battle group
    std::shared_ptr<CoopEventProgressionData> m_coop;     // set on the map of a cooperative event
    Connections m_listening;
};
