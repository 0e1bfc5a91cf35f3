// Hits that land in the middle of the opponent's own move.
#pragma once

class Fields;

struct CounterHitOptions
{
    // The phases of the opponent's move in which it can be hit.
    bool startUpFrames = true;
    bool activeFrames = false;
    bool recoveryFrames = false;

    void Describe(Fields& f);
};
