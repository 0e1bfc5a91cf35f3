// What events that members of an alliance fight together add to PanelMenuNodeSelect: who has come to each node, who
// fights there now, and what each of them has done.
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
    /// The object hides on maps where no group fights.
    void EnableGroup(const std::shared_ptr<MapProgression>& way);
    void DisableGroup() { EnableGroup(nullptr); }
    /// What its members have done by now; not while the map shows what he has done.
    void Refresh();
    /// On the map of a battle group nobody else may fight there meanwhile. Where somebody does, he is told so and
    /// nothing follows.
    void AcquireLockForFight(int node, const std::function<void()>& then);
    /// Who has been there.
    void ShowPlayers(int node);

    /// All of them.
    void OnButton_BG_Info();

private:
    void ShowNodes();
    void Follow();

    std::shared_ptr<AllianceEventProgressionData> m_sets; // one of them, or
    std::shared_ptr<CoopEventProgressionData> m_coop;     // none on other maps
    Connections m_listening;
};
