// The loop's side of Time. Internal to the scene system.
#pragma once

namespace LoopClock {

/// Returns how many fixed steps this frame must run.
int BeginFrame(float realSeconds);
void BeginFixedStep();
void EndFixedSteps();
/// Time for a step that no frame asked for.
void AddStep();
void EnterScene();

}
