// When fighters turn to each other.
#pragma once

class Fields;

struct CharacterRotationOptions
{
    bool autoMirror = true; // the clips are mirrored as well
    bool rotateWhileJumping = false;
    bool rotateOnMoveOnly = false;
    bool fixRotationWhenStunned = false;
    bool fixRotationWhenBlocking = true;
    bool fixRotationOnHit = true;
    float rotationSpeed = 10.0f;
    float mirrorBlending = 0.1f; // seconds in which a clip blends into its mirrored version

    void Describe(Fields& f);
};
