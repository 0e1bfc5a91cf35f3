// Replaces both players by a recording, and restores them when the replay ends.
#pragma once

#include "engine/base/Result.h"

class DeterminismReplayInputController;
class InputRecording;

namespace DeterminismReplayWire {

/// Replaces both players by the recording. If a side has no controller, nothing is replaced, and the result is an
/// error.
Result<void> Install(const InputRecording& recording);
void Uninstall();
bool IsInstalled();
/// The controller of player 1 or 2; null if there is no replay.
DeterminismReplayInputController* Controller(int player);

}
