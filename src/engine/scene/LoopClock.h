// Moves the clocks of Time forward. Only for the loop; internal to the scene system.
#pragma once

namespace LoopClock {

/// Returns how many fixed steps this frame must run.
int BeginFrame(float realSeconds);
void BeginFixedStep();
void EndFixedSteps();
/// Advances time for a step that runs in addition to the frame's.
void AddStep();
void EnterScene();

}
