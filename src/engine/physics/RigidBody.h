// Makes an object with colliders fall, bounce, slide and come to rest. It moves in each fixed step, and in the same way
// on every machine. To draw the movement evenly, give the object a MotionSmoother.
// At rest: props that fall by themselves.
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
    /// A kinematic body is moved by other code: it pushes loose bodies and is never pushed.
    bool isKinematic = false;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    Vec3 Velocity() const { return m_velocity; } // metres a second
    void SetVelocity(Vec3 velocity);
    Vec3 Spin() const { return m_spin; } // direction: axis around which the body turns; length: radians a second
    void SetSpin(Vec3 spin);
    /// Hits the body at a point. The impulse, in kilograms times metres a second, takes effect in the next fixed step.
    /// If the point isn't the body's centre, the body also turns.
    void Push(Vec3 impulse, Vec3 worldPoint);
    void Push(Vec3 impulse) { SetVelocity(m_velocity + impulse / mass); }

    /// A body at rest sleeps until it is pushed or moved, a moving body touches it, or its support goes.
    bool IsAsleep() const { return m_isAsleep; }
    void WakeUp();

    static const std::vector<RigidBody*>& All();

private:
    friend class BodyStep;
    struct Support
    {
        Ref<Collider> collider;
        Shape shape; // shape and position of the support when the body fell asleep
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
    std::optional<Place> m_place; // where the last step left the body
    float m_stillSeconds = 0.0f;
    bool m_isAsleep = false;
    std::vector<Support> m_supports; // the colliders on which the body lies while it sleeps
};
