// Slow motion that begins on a frame of a move.
#pragma once

class Fields;

struct SlowMoEffect
{
    int castingFrame = 0;
    float duration = 0.0f;   // seconds that the slow motion lasts
    float percentage = 0.0f; // speed of the slow motion in percent of the move's speed
    bool casted = false;

    void Describe(Fields& f);
};
