// Puts a training fight back to where an attempt begins.
#pragma once

class ControlsScript;
struct ScenarioDef;

// At rest: all of it.
namespace TrainingResetController {

/// Both stand at their places, with the health and the energy that the drill gives them. Null: full health, no energy.
void ResetCombatState(const ScenarioDef* scenario);
/// Ends every move and special that plays.
void AbortInFlightCombat();
void AbortFighter(ControlsScript& fighter);

}
