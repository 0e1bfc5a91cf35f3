#include "determinism/snapshot/FightState.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/run/IDeterministicFight.h"
#include "engine/anim/Animator.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

void FightState::Save()
{
    Clear();
    m_objects.Begin();
    DeterminismMode::Fight->CaptureRoots(m_objects);
    m_present.Save();
    for (const IDeterministicFight::Figure& figure : DeterminismMode::Fight->Figures()) {
        if (figure.object) SavePlaces(*figure.object);
        if (figure.animator) m_figures.push_back({figure.animator, figure.animator->Controller()});
    }
    SaveView();
}

void FightState::Clear()
{
    m_objects.Clear();
    m_present.Clear();
    m_places.clear();
    m_figures.clear();
    m_view = {};
}

/// Saves the positions of an object and of every joint below it: hits are tested against joints before the animator
/// moves them again.
void FightState::SavePlaces(SceneObject& object)
{
    if (!AnyRef(&object)) return; // skips objects that have been removed from the fight
    m_places.push_back({object, ScenePlace(object)});
    for (int i = 0; i < object.ChildCount(); ++i) SavePlaces(object.Child(i));
}

void FightState::SaveView()
{
    if (Camera* camera = Camera::Main()) m_view = {camera, ScenePlace(camera->Object()), camera->fieldOfView};
}

ScenePlace::Outcome FightState::Restore()
{
    for (const Figure& figure : m_figures)
        if (figure.animator && figure.animator->Controller() != figure.controller)
            figure.animator->SetController(figure.controller);
    FightObjects::State::BringAllBack();
    for (const Placed& placed : m_places)
        if (placed.object) placed.place.Restore(*placed.object);
    const ScenePlace::Outcome outcome = RestoreView();
    m_present.Restore();
    // Switching objects on and off changes some values, so the values are restored last.
    m_objects.Restore();
    return outcome;
}

ScenePlace::Outcome FightState::RestoreView() const
{
    if (!m_view.camera) return ScenePlace::Outcome::Returned;
    const ScenePlace::Outcome outcome = m_view.place.Restore(m_view.camera->Object());
    if (outcome != ScenePlace::Outcome::Gone) m_view.camera->fieldOfView = m_view.fieldOfView;
    return outcome;
}
