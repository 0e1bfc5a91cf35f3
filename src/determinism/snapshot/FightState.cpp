#include "determinism/snapshot/FightState.h"

#include "determinism/services/DeterminismMode.h"
#include "determinism/services/IDeterministicFight.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

void FightState::Save()
{
    Clear();
    m_objects.Begin();
    DeterminismMode::Fight->CaptureRoots(m_objects);
    m_present.Save();
    for (const auto& [object, animator] : DeterminismMode::Fight->Figures()) {
        if (object) SavePlaces(*object);
        if (animator) m_figures.push_back({animator, animator->Controller(), animator->IsEnabled()});
    }
}

void FightState::Clear()
{
    m_objects.Clear();
    m_present.Clear();
    m_places.clear();
    m_figures.clear();
}

/// With every joint, since hits are tested against them before the animator moves again.
void FightState::SavePlaces(SceneObject& object)
{
    m_places.push_back({object, ScenePlace(object)});
    for (int i = 0; i < object.ChildCount(); ++i) SavePlaces(object.Child(i));
}

void FightState::Restore()
{
    // The clips first: what the animator plays is among the objects.
    for (const Figure& figure : m_figures) {
        if (!figure.animator) continue;
        if (figure.animator->Controller() != figure.controller) figure.animator->SetController(figure.controller);
        figure.animator->SetEnabled(figure.isEnabled);
    }
    m_present.Restore();
    m_objects.Restore();
    for (const Placed& placed : m_places)
        if (placed.object) placed.place.Restore(*placed.object);
}
