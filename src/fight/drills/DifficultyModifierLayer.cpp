/*
 * Sets the player's health back before each fixed step while a scenario is running; in other
 * training states the health is left alone. OnCreated makes the connection that calls BeginStep.
 */
#include "fight/drills/DifficultyModifierLayer.h"

#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/ScenarioController.h"
#include "fight/engine/KRN.h"

void DifficultyModifierLayer::Describe(Fields& f) { SKIPPED(f, m_steps); }

void DifficultyModifierLayer::OnCreated()
{
    m_steps = Loop::BeforeFixedStep().Connect(&DifficultyModifierLayer::BeginStep);
}

void DifficultyModifierLayer::BeginStep()
{
    const ScenarioController* drill = ScenarioController::Instance();
    if (!drill || drill->CurrentState != TrainingState::SCENARIO_RUNNING || !KRN::p1ControlsScript) return;
    HealthManager& health = *KRN::p1ControlsScript->m_healthManager;
    // The drill's value is a fraction of full health: with 0.5 and a full health of 1000, a
    // fighter hit down to 450 is set back to 500.
    const float kept = health.m_FullHealth * TrainingFightSetup::PlayersHealth();
    if (health.m_CurrentHealth != kept) health.SetHealthForTraining(kept);
}
