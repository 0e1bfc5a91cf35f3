// Puts a recording in the place of both players, and the players back when the replay ends.
#pragma once

#include "engine/base/Result.h"

class DeterminismReplayInputController;
class InputRecording;

namespace DeterminismReplayWire {

/// Replaces nothing when a side has no controller.
Result<void> Install(const InputRecording& recording);
void Uninstall();
bool IsInstalled();
/// Of player 1 or 2; null without a replay.
DeterminismReplayInputController* Controller(int player);

}
