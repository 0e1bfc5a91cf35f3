// A change of a clip's speed from a frame of the move on.
#pragma once

class Fields;

struct AnimSpeedKeyFrame
{
    int castingFrame = 0;
    float speed = 1.0f; // factor on the move's own speed

    void Describe(Fields& f);
};
