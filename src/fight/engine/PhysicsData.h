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
    // least distance between two fighters, in metres: closer ones push each other away
    float groundCollisionMass = 2.0f;

    void Describe(Fields& f);
};
