// The manager beside the player's team. The fighters' successes fill the manager's meter; once it is full, the player
// can use the manager's ability. Hidden if the team has no manager.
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
    static constexpr int full = 100; // points of a full meter

    Ref<SceneObject> button; // the object that contains all visible parts of the panel
    Ref<Picture> texManager;
    Ref<Sprite> progressFill;
    Ref<SceneObject> objGlow;
    Ref<Tween> tweenReady;

    /// Called when the panel is set up.
    void Init();
    /// Hides the manager together with the specials, and shows it again.
    void Show(bool isShown);
    bool IsReady() const { return m_points >= full; }
    void AddPoints(int points);
    void OnButton_Manager();
    void Describe(Fields& f) override;

private:
    /// Adds the points of an action that the manager rewards.
    void OnAction(ePowerStatsAction action);
    void ShowMeter();
    Routine HelpOut();
    void ShowLightning(const SceneObject& bar, float seconds);
    void Announce(const ManagerPower& power, const SceneObject& bar) const;

    // the team's manager, who belongs to the player's data and so outlives the fight
    const TeamManager* m_manager = nullptr;
    int m_points = 0;
    Ref<AssistAbilityElectricVfx> m_lightning;
    Connections m_listening;
};
