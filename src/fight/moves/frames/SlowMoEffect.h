// Slow motion that begins on a frame of a move.
#pragma once

class Fields;

struct SlowMoEffect
{
    int castingFrame = 0;
    float duration = 0.0f;   // seconds
    float percentage = 0.0f; // percent of the move's speed
    bool casted = false;

    void Describe(Fields& f);
};
