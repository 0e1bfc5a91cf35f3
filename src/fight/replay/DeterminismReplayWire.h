// Puts a recording in the place of both players, and the players back when the replay ends.
#pragma once

#include <string>

class DeterminismReplayInputController;
class InputRecording;

namespace DeterminismReplayWire {

/// False, with the reason, when a side has no controller; nothing is replaced then.
[[nodiscard]] bool Install(const InputRecording& recording, std::string& error);
void Uninstall();
bool IsInstalled();
/// Of player 1 or 2; null without a replay.
DeterminismReplayInputController* Controller(int player);

}
