// Puts a training fight to where an attempt begins.
#pragma once

struct ScenarioDef;

namespace TrainingResetController {

/// Ends whatever is going on: both stand at their places again.
void ResetCombatState();
/// The health and the energy that both begin the drill with.
void GiveStart(const ScenarioDef& scenario);
/// The energy is set in the next step.
void SetEnergy(int player, float energy);

}
