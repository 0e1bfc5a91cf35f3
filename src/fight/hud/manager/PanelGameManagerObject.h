// The manager beside the player's team. What his fighters do well fills his meter; once it is full, he can be called,
// and does what he is good at. Hidden where the team has none.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

class Picture;
class Sprite;
class TeamManager;
class Tween;
enum class ePowerStatsAction : int;

class PanelGameManagerObject : public Component
{
public:
    static constexpr int full = 100; // points

    Ref<Picture> texManager;
    Ref<Sprite> progressFill;
    Ref<SceneObject> objGlow;
    Ref<Tween> tweenReady;

    /// With the panel that it belongs to.
    void Init();
    bool IsReady() const { return m_points >= full; }
    void AddPoints(int points);
    void OnButton_Manager();
    void Describe(Fields& f) override;

private:
    /// One of those that he gives points for.
    void OnAction(ePowerStatsAction action);
    void ShowMeter();
    Routine HelpOut();
    void Announce() const;

    const TeamManager* m_manager = nullptr; // of the player's data, which outlives fights
    int m_points = 0;
    Connections m_listening;
};
