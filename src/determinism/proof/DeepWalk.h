// Lists every value in the running fight's state.
#pragma once

class DeterminismStateWalker;

/// Clears the walker, then lists every value in the running fight's state.
void DeepWalk(DeterminismStateWalker& walker, int fixedFrame, int roundBeganAt);
