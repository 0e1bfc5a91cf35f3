// Writes down everything that a saved state of the running fight holds.
#pragma once

class DeterminismStateWalker;

/// The walker begins anew.
void DeepWalk(DeterminismStateWalker& walker, int fixedFrame, int roundBeganAt);
