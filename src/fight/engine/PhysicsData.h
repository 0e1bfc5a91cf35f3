// How a fighter's body moves.
#pragma once

class Fields;

struct PhysicsData
{
    float moveForwardSpeed = 4.0f;
    float moveBackSpeed = 3.5f;
    bool highMovingFriction = true;
    float friction = 30.0f;
    bool cumulativeForce = true;
    float weight = 175.0f;
    float groundCollisionMass = 2.0f; // fighters who are closer than this push each other away

    void Describe(Fields& f);
};
