// Puts a training fight back into the state in which an attempt begins.
#pragma once

struct ScenarioDef;

namespace TrainingResetController {

/// Ends all moves, and puts both fighters back into their places.
void ResetCombatState();
/// Sets the health and the energy with which both fighters begin the drill.
void GiveStart(const ScenarioDef& scenario);
/// Sets the player's energy, in the next step.
void SetEnergy(int player, float energy);

}
