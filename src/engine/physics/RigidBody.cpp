/*
 * Keeps the list of active bodies and the state that BodyStep, a friend, reads and changes.
 * Setting the velocity or spin acts at once, while a push at a point is only queued in `m_blows`.
 * All three wake the body.
 */
#include "engine/physics/RigidBody.h"

#include "engine/base/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

static std::vector<RigidBody*>& Bodies()
{
    static auto* active = new std::vector<RigidBody*>;
    return *active;
}
const std::vector<RigidBody*>& RigidBody::All() { return Bodies(); }

void RigidBody::OnActivated() { Bodies().push_back(this); }
void RigidBody::OnDeactivated()
{
    std::erase(Bodies(), this);
    // An empty place equals no current place, so MustWakeUp returns true until a new place is
    // stored.
    m_place.reset();
}

void RigidBody::Describe(Fields& f)
{
    MEMBERS(f, mass, isKinematic);
    f("velocity", m_velocity);
    f("spin", m_spin);
    SKIPPED(f, m_blows, m_place, m_stillSeconds, m_isAsleep, m_supports);
}

void RigidBody::SetVelocity(Vec3 velocity)
{
    m_velocity = velocity;
    WakeUp();
}
void RigidBody::SetSpin(Vec3 spin)
{
    m_spin = spin;
    WakeUp();
}
void RigidBody::Push(Vec3 impulse, Vec3 worldPoint)
{
    m_blows.push_back({impulse, worldPoint});
    WakeUp();
}

void RigidBody::WakeUp()
{
    m_isAsleep = false;
    m_stillSeconds = 0.0f;
    m_supports.clear();
}

RigidBody::Place RigidBody::CurrentPlace() const { return {Object().Position(), Object().Rotation()}; }

bool RigidBody::MustWakeUp() const
{
    // Compares exactly: even the smallest move or turn since the stored place wakes the body, as
    // does any change of a support's shape below.
    if (m_place != CurrentPlace()) return true;
    return std::any_of(m_supports.begin(), m_supports.end(), [](const Support& support) {
        const Collider* collider = support.collider.Get();
        return !collider || !collider->IsActive() || !(collider->WorldShape() == support.shape);
    });
}
