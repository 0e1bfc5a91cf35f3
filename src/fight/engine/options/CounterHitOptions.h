// Hits that land in the middle of the opponent's own move.
#pragma once

class Fields;

struct CounterHitOptions
{
    // Whether a hit that ends the opponent's move is announced as a counter hit, for each phase of that move: before
    // its own blow can hit, while it can, and afterwards.
    bool startUpFrames = true;
    bool activeFrames = false;
    bool recoveryFrames = false;

    void Describe(Fields& f);
};
