// Makes an object with colliders a loose thing that falls, bounces, slides and comes to rest. It moves with the fixed
// step, and computes the same everywhere. To draw it evenly, give the object a MotionSmoother.
#pragma once

#include "engine/physics/Shape.h"
#include "engine/scene/Component.h"

#include <optional>
#include <vector>

class Collider;

class RigidBody : public Component
{
public:
    float mass = 1.0f; // kilograms
    /// Moved by others, it pushes loose bodies and is never pushed.
    bool isKinematic = false;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    Vec3 Velocity() const { return m_velocity; } // metres a second
    void SetVelocity(Vec3 velocity);
    Vec3 Spin() const { return m_spin; } // around this axis, in radians a second
    void SetSpin(Vec3 spin);
    /// In kilograms times metres a second, given at the next fixed step. Away from its middle it also turns the body.
    void Push(Vec3 impulse, Vec3 worldPoint);
    void Push(Vec3 impulse) { SetVelocity(m_velocity + impulse / mass); }

    /// At rest, until it is pushed or moved, touched by something that moves, or loses what it lies on.
    bool IsAsleep() const { return m_isAsleep; }
    void WakeUp();

    static const std::vector<RigidBody*>& All();

private:
    friend class BodyStep;
    struct Support
    {
        Ref<Collider> collider;
        Shape shape; // where it was
    };
    struct Blow
    {
        Vec3 impulse;
        Vec3 point;
    };
    struct Place
    {
        Vec3 position{0.0f};
        Quat rotation{1.0f, 0.0f, 0.0f, 0.0f};
        bool operator==(const Place&) const = default;
    };
    Place CurrentPlace() const;
    bool MustWakeUp() const;

    Vec3 m_velocity{0.0f};
    Vec3 m_spin{0.0f};
    std::vector<Blow> m_blows;
    std::optional<Place> m_place; // where the last step left it
    float m_stillSeconds = 0.0f;
    bool m_isAsleep = false;
    std::vector<Support> m_supports; // while it sleeps
};
