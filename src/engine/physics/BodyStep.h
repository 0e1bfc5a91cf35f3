// One fixed step of all loose bodies. Internal to the physics.
//
// Bodies touch with their corners: each corner, as thick as its shape's rounding, is kept out of the other shape. That
// is enough for chairs, cans and tables on mats and floors; only two sharp edges that cross aren't noticed.
#pragma once

#include "engine/physics/RigidBody.h"

#include <glm/mat3x3.hpp>

#include <vector>

class BodyStep
{
public:
    static void Run();

private:
    struct Part
    {
        Collider* collider;
        Shape atStart;
        Shape now;
    };
    /// One body, or all of the scenery together.
    struct Mover
    {
        RigidBody* body = nullptr;
        std::vector<Part> parts;
        Vec3 startCenter{0.0f}, center{0.0f}; // centre of mass, at the start of the step and now
        Quat turn{1.0f, 0.0f, 0.0f, 0.0f};    // rotation since the step's start
        Vec3 velocity{0.0f}, spin{0.0f};
        Vec3 pushedOut{0.0f};     // how far the body was moved out of others that it overlaps, in this part of the step
        float inverseMass = 0.0f; // 0 for bodies that can't be pushed, or that sleep
        glm::mat3 inverseInertia{0.0f};

        bool IsLoose() const { return body && !body->isKinematic; }
        Vec3 VelocityAt(Vec3 point) const;
        void Push(Vec3 impulse, Vec3 point);
        /// The speed that an impulse of 1 in that direction gives to the point, in the same direction.
        float Yield(Vec3 point, Vec3 direction) const;
    };
    struct Contact
    {
        Mover* a;
        Mover* b;
        const Part* partA;
        const Part* partB;
        Vec3 point;
        Vec3 normal; // points towards body a
        float depth;
        float bounceSpeed = 0.0f;
        float friction = 0.0f;
        float pushed = 0.0f; // impulse that has pushed the bodies apart so far
        Vec3 rubbed{0.0f};   // impulse of friction so far, across the normal
    };

    void Collect();
    static void Weigh(Mover& mover);
    static void FollowKinematic(Mover& mover);
    void Advance(float seconds);
    void FindContacts();
    void Touch(Mover& a, const Part& partA, Mover& b, const Part& partB);
    void WakeTheTouched();
    static void Solve(Contact& contact);
    void PushApart();
    static void Move(Mover& mover, float seconds);
    static void Place(const Mover& mover);
    void RestIfStill(const Mover& mover) const;

    std::vector<Mover> m_movers; // the first mover is the scenery
    std::vector<Contact> m_contacts;
};
