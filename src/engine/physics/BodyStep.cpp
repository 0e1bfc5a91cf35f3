/*
 * Moves the rigid bodies by one fixed step of time, with impulses at the points where their shapes
 * touch. Run copies bodies and colliders into movers, advances these in several parts and writes
 * the result back only at the end. In each part, gravity changes the speeds, contacts are found,
 * impulses correct the speeds, overlaps are pushed apart, and then the bodies move. An inverse
 * mass of 0 marks what impulses can't move: kinematic and sleeping bodies, and the first mover,
 * which holds the colliders without a body.
 */
#include "engine/physics/BodyStep.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>

namespace {

constexpr Vec3 gravity(0.0f, -9.81f, 0.0f);
constexpr int partsOfAStep = 4; // a fixed step is computed in several parts, so that fast things don't sink in
constexpr int rounds = 8;       // how often the impulses between touching bodies are corrected in each part of the step
constexpr float lostPerSecond = 0.1f, spinLostPerSecond = 0.8f;

// how deep a resting body sinks in, in metres, so that it keeps touching what it lies on
constexpr float allowedDepth = 0.002f;
constexpr float softestBounce = 0.6f; // in metres a second; bodies that hit more slowly don't bounce
constexpr float stillSpeed = 0.08f, stillSpin = 0.2f, stillSeconds = 0.5f;

}

void BodyStep::Run()
{
    const auto& bodies = RigidBody::All();
    for (RigidBody* body : bodies)
        if (body->m_isAsleep && body->MustWakeUp()) body->WakeUp();
    auto isQuiet = [](const RigidBody* body) {
        return body->isKinematic ? body->m_place == body->CurrentPlace() : body->m_isAsleep;
    };
    if (std::all_of(bodies.begin(), bodies.end(), isQuiet)) return;

    BodyStep step;
    step.Collect();
    for (int i = 0; i < partsOfAStep; ++i) step.Advance(Time::FixedDelta() / partsOfAStep);
    for (const Mover& mover : step.m_movers)
        if (mover.inverseMass > 0.0f) Place(mover);
    // All bodies are placed before one may rest, since RestIfStill stores the world shapes of its
    // supports, which can be moving bodies, too.
    for (const Mover& mover : step.m_movers)
        if (mover.inverseMass > 0.0f) step.RestIfStill(mover);
    for (RigidBody* body : bodies) body->m_place = body->CurrentPlace();
}

// --- Who takes part

/// Rounds the edges a little, so that a corner that sinks in slightly still knows from which side it came.
static Shape Softened(Shape shape)
{
    Vec3 half = shape.halfSize;
    if (shape.rounding > 0.0f) return shape;
    // A plate with half sizes 0.5, 0.5 and 0.01 gets a rounding of 0.005 and a half thickness of
    // 0.005, so its outer size stays the same.
    float rounding = std::min({0.02f, half.x * 0.5f, half.y * 0.5f, half.z * 0.5f});
    shape.halfSize -= Vec3(rounding);
    shape.rounding = rounding;
    return shape;
}

void BodyStep::Collect()
{
    m_movers.resize(1);
    for (RigidBody* body : RigidBody::All()) {
        m_movers.emplace_back().body = body;
        m_movers.back().velocity = body->m_velocity;
        m_movers.back().spin = body->m_spin;
    }
    for (Collider* collider : Collider::All()) {
        RigidBody* body = collider->Object().GetInParents<RigidBody>();
        auto owner =
            std::find_if(m_movers.begin() + 1, m_movers.end(), [&](auto& mover) { return mover.body == body; });
        Shape shape = Softened(collider->WorldShape());
        (owner == m_movers.end() ? m_movers.front() : *owner).parts.push_back({collider, shape, shape});
    }
    for (Mover& mover : m_movers) {
        if (!mover.body) continue;
        if (mover.body->isKinematic)
            FollowKinematic(mover);
        else if (!mover.body->m_isAsleep)
            Weigh(mover);
        // Blows come after Weigh, since Push needs the mass and the centre.
        for (const RigidBody::Blow& blow : mover.body->m_blows) mover.Push(blow.impulse, blow.point);
        mover.body->m_blows.clear();
    }
}

static glm::mat3 InertiaOfBox(Vec3 halfSize, float mass)
{
    // The sizes are halves, hence the third: 1, 2, 3 with a mass of 3 give the squares 1, 4, 9 and
    // the diagonal 13, 10, 5.
    Vec3 squares = halfSize * halfSize * (mass / 3.0f);
    glm::mat3 inertia(0.0f);
    inertia[0][0] = squares.y + squares.z;
    inertia[1][1] = squares.x + squares.z;
    inertia[2][2] = squares.x + squares.y;
    return inertia;
}

/// Spreads the body's mass over its parts by their volume.
void BodyStep::Weigh(Mover& mover)
{
    auto extents = [](const Part& part) { return part.now.halfSize + part.now.rounding; };
    auto volume = [&](const Part& part) {
        // This is an eighth of the volume, which is enough for shares. The lower bound keeps the
        // total above zero for flat shapes.
        return std::max(extents(part).x * extents(part).y * extents(part).z, 1e-9f);
    };
    float total = 0.0f;
    Vec3 center(0.0f);
    for (const Part& part : mover.parts) {
        total += volume(part);
        center += part.now.center * volume(part);
    }
    // Parts with volumes 1 and 3 at x = 0 and x = 4 have their centre at x = 3. A body without
    // parts turns about its object's position.
    mover.center = mover.startCenter = total > 0.0f ? center / total : mover.body->Object().Position();

    glm::mat3 inertia(0.0f);
    for (const Part& part : mover.parts) {
        float mass = mover.body->mass * volume(part) / total;
        glm::mat3 rotation = glm::mat3_cast(part.now.rotation);
        Vec3 away = part.now.center - mover.center;
        inertia += rotation * InertiaOfBox(extents(part), mass) * glm::transpose(rotation);
        // The parallel axis theorem: a mass of 2 that lies 3 metres away along x adds nothing
        // about x, and 18 about y and z.
        inertia += mass * (glm::dot(away, away) * glm::mat3(1.0f) - glm::outerProduct(away, away));
    }
    mover.inverseMass = 1.0f / mover.body->mass;
    if (total > 0.0f) mover.inverseInertia = glm::inverse(inertia);
}

void BodyStep::FollowKinematic(Mover& mover)
{
    RigidBody::Place now = mover.body->CurrentPlace();
    RigidBody::Place last = mover.body->m_place.value_or(now);
    Quat turned = now.rotation * glm::conjugate(last.rotation);
    mover.center = mover.startCenter = now.position;
    mover.velocity = (now.position - last.position) / Time::FixedDelta();
    // The vector part of a small rotation is about half its angle, so it's doubled: 0.1 radians in
    // 0.02 seconds give about 5 radians a second. A negative w stands for the long way round,
    // which the sign turns into the short one.
    mover.spin = Vec3(turned.x, turned.y, turned.z) * (turned.w < 0.0f ? -2.0f : 2.0f) / Time::FixedDelta();
}

// --- How they move

Vec3 BodyStep::Mover::VelocityAt(Vec3 point) const { return velocity + glm::cross(spin, point - center); }

void BodyStep::Mover::Push(Vec3 impulse, Vec3 point)
{
    velocity += impulse * inverseMass;
    spin += inverseInertia * glm::cross(point - center, impulse);
}

// Returns how much the speed at the point changes along the direction, which must have length 1,
// for an impulse of 1. A mass of 2 pushed through its centre gives 0.5; off the centre, turning
// adds to it.
float BodyStep::Mover::Yield(Vec3 point, Vec3 direction) const
{
    Vec3 arm = glm::cross(point - center, direction);
    return inverseMass + glm::dot(arm, inverseInertia * arm);
}

void BodyStep::Advance(float seconds)
{
    for (Mover& mover : m_movers) {
        if (mover.inverseMass == 0.0f) continue;
        // Gravity comes before the contacts, so that these can cancel it in the same part and a
        // resting body gains no speed.
        mover.velocity = (mover.velocity + gravity * seconds) * (1.0f - lostPerSecond * seconds);
        mover.spin *= 1.0f - spinLostPerSecond * seconds;
    }
    FindContacts();
    WakeTheTouched();
    for (int round = 0; round < rounds; ++round)
        for (Contact& contact : m_contacts) Solve(contact);
    PushApart();
    for (Mover& mover : m_movers)
        if (mover.inverseMass > 0.0f) Move(mover, seconds);
}

void BodyStep::Move(Mover& mover, float seconds)
{
    mover.center += mover.velocity * seconds;
    Quat change = Quat(0.0f, mover.spin * (0.5f * seconds)) * mover.turn;
    mover.turn = glm::normalize(mover.turn + change);
    for (Part& part : mover.parts) {
        part.now.center = mover.center + mover.turn * (part.atStart.center - mover.startCenter);
        part.now.rotation = mover.turn * part.atStart.rotation;
    }
}

// --- How they touch

void BodyStep::FindContacts()
{
    m_contacts.clear();
    for (size_t i = 0; i < m_movers.size(); ++i)
        for (size_t j = i + 1; j < m_movers.size(); ++j) {
            Mover &a = m_movers[j], &b = m_movers[i];
            if (!a.IsLoose() && !b.IsLoose()) continue;
            for (const Part& partA : a.parts)
                for (const Part& partB : b.parts) {
                    float reach = partA.now.BoundingRadius() + partB.now.BoundingRadius();
                    if (glm::distance(partA.now.center, partB.now.center) > reach) continue;
                    // Both ways, since for a small box on a large floor only the box has corners
                    // that touch.
                    Touch(a, partA, b, partB);
                    Touch(b, partB, a, partA);
                }
        }
}

/// Finds the corners of one part that touch the other.
void BodyStep::Touch(Mover& a, const Part& partA, Mover& b, const Part& partB)
{
    Vec3 last(0.0f);
    bool isFirst = true;
    for (Vec3 corner : partA.now.Corners()) {
        // skips corners that lie at the same point, as all those of a ball do
        if (!std::exchange(isFirst, false) && corner == last) continue;
        last = corner;
        Shape::Surface surface = partB.now.NearestTo(corner);
        float depth = partA.now.rounding - surface.distance;
        if (depth < 0.0f) continue;
        Contact contact{&a, &b, &partA, &partB, corner - surface.normal * partA.now.rounding, surface.normal, depth};
        float speed = glm::dot(a.VelocityAt(contact.point) - b.VelocityAt(contact.point), surface.normal);
        float bounce = std::max(partA.collider->bounce, partB.collider->bounce);
        // Taken before Solve changes the speeds: meeting at 2 metres a second with a bounce of 0.5
        // asks for 1 metre a second apart.
        contact.bounceSpeed = speed < -softestBounce ? -speed * bounce : 0.0f;
        contact.friction = std::max(partA.collider->friction, partB.collider->friction);
        m_contacts.push_back(contact);
    }
}

void BodyStep::WakeTheTouched()
{
    auto wake = [](Mover& sleeper, const Mover& other, Vec3 point) {
        if (!sleeper.body || !sleeper.body->m_isAsleep) return;
        // Below 0.16 metres a second, the sleeper stays an immovable obstacle, so bodies that
        // settle on it don't keep waking it.
        if (glm::length(other.VelocityAt(point)) < 2.0f * stillSpeed) return;
        sleeper.body->WakeUp();
        Weigh(sleeper);
    };
    for (Contact& contact : m_contacts) {
        wake(*contact.a, *contact.b, contact.point);
        wake(*contact.b, *contact.a, contact.point);
    }
    // Solve and PushApart would divide by zero for two movers that can't be moved.
    std::erase_if(m_contacts, [](const Contact& c) { return c.a->inverseMass + c.b->inverseMass == 0.0f; });
}

void BodyStep::Solve(Contact& contact)
{
    Mover &a = *contact.a, &b = *contact.b;
    auto push = [&](Vec3 impulse) {
        a.Push(impulse, contact.point);
        b.Push(-impulse, contact.point);
    };
    auto yield = [&](Vec3 direction) { return a.Yield(contact.point, direction) + b.Yield(contact.point, direction); };

    float speed = glm::dot(a.VelocityAt(contact.point) - b.VelocityAt(contact.point), contact.normal);
    // A mass of 2 that hits the ground below its centre at 1 metre a second has a yield of 0.5, so
    // wanted is 2, which stops it. If a later round finds it rising at 0.5, the total falls to 1:
    // the total is limited, not each correction, so some of the push can be taken back.
    float wanted = contact.pushed + (contact.bounceSpeed - speed) / yield(contact.normal);
    float before = std::exchange(contact.pushed, std::max(wanted, 0.0f)); // contacts push and never pull
    push(contact.normal * (contact.pushed - before));

    Vec3 sliding = a.VelocityAt(contact.point) - b.VelocityAt(contact.point);
    sliding -= contact.normal * glm::dot(sliding, contact.normal);
    float slidingSpeed = glm::length(sliding);
    if (slidingSpeed < 1e-6f) return;
    Vec3 rubbed = contact.rubbed - sliding / yield(sliding / slidingSpeed);
    // Friction can't exceed its share of the push: a friction of 0.5 and a push of 2 allow 1.
    float most = contact.friction * contact.pushed;
    if (float length = glm::length(rubbed); length > most) rubbed *= most / length;
    push(rubbed - std::exchange(contact.rubbed, rubbed));
}

/// Moves overlapping bodies apart without giving them speed.
void BodyStep::PushApart()
{
    constexpr float share = 0.3f;
    for (const Contact& contact : m_contacts) {
        Mover &a = *contact.a, &b = *contact.b;
        float excess = contact.depth - allowedDepth;
        // What earlier contacts have already shifted is taken off, so the four corners of a box
        // don't lift it four times.
        excess -= glm::dot(a.pushedOut - b.pushedOut, contact.normal);
        if (excess <= 0.0f) continue;
        // A depth of 0.012 leaves an excess of 0.01, of which 0.003 are corrected in this part.
        // The lighter body moves more, an immovable one not at all.
        Vec3 way = contact.normal * (excess * share / (a.inverseMass + b.inverseMass));
        a.pushedOut += way * a.inverseMass;
        b.pushedOut -= way * b.inverseMass;
    }
    for (Mover& mover : m_movers) mover.center += std::exchange(mover.pushedOut, Vec3(0.0f));
}

// --- Where they end up

void BodyStep::Place(const Mover& mover)
{
    SceneObject& object = mover.body->Object();
    // The object's origin needn't be the centre of mass, so its offset is turned with the body.
    // The object still has its position from before the step.
    Vec3 position = mover.center + mover.turn * (object.Position() - mover.startCenter);
    object.SetRotation(glm::normalize(mover.turn * object.Rotation()));
    object.SetPosition(position);
    mover.body->m_velocity = mover.velocity;
    mover.body->m_spin = mover.spin;
}

void BodyStep::RestIfStill(const Mover& mover) const
{
    RigidBody& body = *mover.body;
    bool isStill = glm::length(mover.velocity) < stillSpeed && glm::length(mover.spin) < stillSpin;
    body.m_stillSeconds = isStill ? body.m_stillSeconds + Time::FixedDelta() : 0.0f;
    if (body.m_stillSeconds < stillSeconds) return;

    for (const Contact& contact : m_contacts) {
        bool isA = contact.a == &mover;
        if (!isA && contact.b != &mover) continue;
        // The normal points from b to a, so it's reversed for b. A surface counts as support up to
        // a slope of about 84 degrees.
        if ((isA ? contact.normal.y : -contact.normal.y) < 0.1f) continue; // the other body isn't below this one
        Collider* other = isA ? contact.partB->collider : contact.partA->collider;
        body.m_supports.push_back({other, other->WorldShape()});
    }
    // a body that touches nothing below it doesn't rest: it only turns round at the top of its flight
    if (body.m_supports.empty()) return;
    body.m_isAsleep = true;
    body.m_velocity = body.m_spin = Vec3(0.0f);
}
