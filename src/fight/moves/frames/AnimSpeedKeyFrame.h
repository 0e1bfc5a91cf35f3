// From a frame of a move on, its clip plays at another speed.
#pragma once

class Fields;

struct AnimSpeedKeyFrame
{
    int castingFrame = 0;
    float speed = 1.0f; // times the move's own

    void Describe(Fields& f);
};
