// A complete state to which a fight can be restored: its objects, its fighters' poses, and the camera. Code that
// rewinds fights keeps several and reuses them.
#pragma once

#include "determinism/snapshot/DeterminismFastSnapshot.h"
#include "determinism/snapshot/FightObjects.h"

class Animator;
class AnimatorController;
class Camera;
class SceneObject;

class FightState
{
public:
    void Save();
    /// Restores the state. Returns whether the camera could be put back, see ScenePlace::Outcome.
    ScenePlace::Outcome Restore();
    /// Removes the saved state, and frees objects that the fight has removed since then.
    void Clear();
    const DeterminismFastSnapshot& Objects() const { return m_objects; }

private:
    struct Placed
    {
        Ref<SceneObject> object;
        ScenePlace place;
    };
    struct Figure
    {
        Ref<Animator> animator;
        std::shared_ptr<AnimatorController> controller;
    };
    struct View
    {
        Ref<Camera> camera;
        ScenePlace place;
        float fieldOfView = 0.0f;
    };
    void SavePlaces(SceneObject& object);
    void SaveView();
    ScenePlace::Outcome RestoreView() const;

    DeterminismFastSnapshot m_objects;
    FightObjects::State m_present;
    std::vector<Placed> m_places;
    std::vector<Figure> m_figures;
    View m_view;
};
