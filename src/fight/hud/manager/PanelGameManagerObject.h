// The manager beside the player's team. What his fighters do well fills his meter; once it is full, he can be called,
// and does what he is good at. Hidden where the team has none.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

class AssistAbilityElectricVfx;
class Picture;
class Sprite;
class TeamManager;
class Tween;
enum class ePowerStatsAction : int;
struct ManagerPower;

class PanelGameManagerObject : public Component
{
public:
    static constexpr int full = 100; // points

    Ref<SceneObject> button; // with all that there is to see
    Ref<Picture> texManager;
    Ref<Sprite> progressFill;
    Ref<SceneObject> objGlow;
    Ref<Tween> tweenReady;

    /// With the panel that it belongs to.
    void Init();
    /// The manager steps aside as the specials do.
    void Show(bool isShown);
    bool IsReady() const { return m_points >= full; }
    void AddPoints(int points);
    void OnButton_Manager();
    void Describe(Fields& f) override;

private:
    /// One of those that he gives points for.
    void OnAction(ePowerStatsAction action);
    void ShowMeter();
    Routine HelpOut();
    void Strike(const SceneObject& bar, float seconds);
    void Announce(const ManagerPower& power, const SceneObject& bar) const;

    const TeamManager* m_manager = nullptr; // of the player's data, which outlives fights
    int m_points = 0;
    Ref<AssistAbilityElectricVfx> m_lightning;
    Connections m_listening;
};
