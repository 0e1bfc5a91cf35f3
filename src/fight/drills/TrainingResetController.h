// Puts a training fight back into the state in which an attempt begins.
#pragma once

struct ScenarioDef;

namespace TrainingResetController {

/// Ends all moves, and puts both fighters back into their places.
void ResetCombatState();
/// Sets what the fighters begin the drill with: full health for the opponent, and the energy of both.
void SetStartValues(const ScenarioDef& scenario);
/// Sets the player's energy, in the next step.
void SetEnergy(int player, float energy);

}
