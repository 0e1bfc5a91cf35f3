// A change of a clip's speed from a frame of the move on.
#pragma once

class Fields;

struct AnimSpeedKeyFrame
{
    int castingFrame = 0;
    float speed = 1.0f; // factor on the speed that the move's clip has otherwise

    void Describe(Fields& f);
};
