// Adds to PanelMenuNodeSelect what maps need that members of an alliance play together: who has come to each node, who
// is fighting there, and what each member has done.
#pragma once

#include "engine/base/Connections.h"
#include "screens/nodemap/SharedMap.h"

class AllianceEventProgressionData;
class CoopEventProgressionData;

class PanelMenuNodeSelectGroupObject : public SharedMap
{
public:
    Ref<SceneObject> buttonBG_Info;

    void Describe(Fields& f) override;
    void Enable(const PanelMenuNodeSelect::Map& map) override { SetProgression(map.progression); }
    void Disable() override { SetProgression(nullptr); }
    void Refresh() override;
    /// Reserves the node on the map of a battle group. On other maps, calls `then` at once.
    void GetFightAccessLock(int node, const std::function<void()>& then) override;
    void ShowPlayers(int node) override;

    /// Lists all players of the group.
    void OnButton_BG_Info();

private:
    void ShowNodes();
    void SetProgression(const std::shared_ptr<MapProgression>& way);

    // the event's progress, with the sets of maps that the alliance plays; null except on the map of a battle group
    std::shared_ptr<AllianceEventProgressionData> m_sets;
    // the event's progress; null except on the map of a cooperative event
    std::shared_ptr<CoopEventProgressionData> m_coop;
    Connections m_listening;
};
