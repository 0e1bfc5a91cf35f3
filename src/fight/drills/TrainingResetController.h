// Puts a training fight to where an attempt begins.
#pragma once

struct ScenarioDef;

namespace TrainingResetController {

/// Ends whatever is going on: both stand at their places again.
void ResetCombatState();
/// Sets the health and the energy with which both fighters begin the drill.
void GiveStart(const ScenarioDef& scenario);
/// The energy is set in the next step.
void SetEnergy(int player, float energy);

}
