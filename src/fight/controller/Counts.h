// Counts a fighter's actions for the report at the end of the match, and writes them into the developers' log if it is
// on.
#pragma once

#include "fight/events/SpecialEvents.h"

#include <string>

class ControlsScript;

namespace Counts {

void GameplayQVAData(ControlsScript& fighter);
void GamePlayQVABlockData(ControlsScript& fighter);
void GameplayQVADmgData(ControlsScript& fighter);
/// Counts whether the fighter, whom a special holds, can reverse it. Called when the time window for it opens.
void CountReversalChance(ControlsScript& fighter);
/// Counts a special that was paid for but came to nothing, and tells both players of it.
void FailSpecial(const ControlsScript& fighter, SpecialEvents::Failure failure);

void GameplayMovesLog(const ControlsScript& fighter);
void GameplayDamageLogs(const ControlsScript& fighter);
/// Logs an action of the fighter.
void LogDeed(const ControlsScript& fighter, const std::string& name);
/// Logs that the fighter's special or taunt was interrupted.
void LogInterruption(const ControlsScript& fighter);

}
