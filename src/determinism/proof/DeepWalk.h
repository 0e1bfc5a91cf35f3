// Lists every value in the running fight's state.
#pragma once

class DeterminismStateWalker;

/// Writes every value of the running fight's state into the walker, which is cleared first.
void DeepWalk(DeterminismStateWalker& walker, int fixedFrame, int roundBeganAt);
