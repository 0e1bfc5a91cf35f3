// What a fighter does, counted for the report at the match's end, and written into the log of developers while they
// want one.
#pragma once

#include <string>

class ControlsScript;

namespace Counts {

void GameplayQVAData(ControlsScript& fighter);
void GamePlayQVABlockData(ControlsScript& fighter);
void GameplayQVADmgData(ControlsScript& fighter);

void GameplayMovesLog(const ControlsScript& fighter);
void GameplayDamageLogs(const ControlsScript& fighter);
/// Something that he has done himself.
void LogDeed(const ControlsScript& fighter, const std::string& name);
/// The fighter's special or taunt didn't come to its end.
void LogInterruption(const ControlsScript& fighter);

}
