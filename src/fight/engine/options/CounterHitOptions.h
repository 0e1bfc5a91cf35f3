// Hits that land in the middle of the opponent's own move.
#pragma once

class Fields;

struct CounterHitOptions
{
    // The phases of a move that are open to them.
    bool startUpFrames = true;
    bool activeFrames = false;
    bool recoveryFrames = false;

    void Describe(Fields& f);
};
