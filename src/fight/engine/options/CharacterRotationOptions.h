// When fighters turn to each other.
#pragma once

class Fields;

struct CharacterRotationOptions
{
    bool autoMirror = true; // whether clips are mirrored, too, when a fighter turns round
    bool rotateWhileJumping = false;
    bool rotateOnMoveOnly = false;
    bool fixRotationWhenStunned = false;
    bool fixRotationWhenBlocking = true;
    bool fixRotationOnHit = true;
    float rotationSpeed = 10.0f;
    float mirrorBlending = 0.1f; // seconds in which a clip blends into its mirrored version

    void Describe(Fields& f);
};
