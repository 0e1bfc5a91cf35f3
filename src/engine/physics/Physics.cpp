/*
 * Answers questions about rays and balls by testing the world shape of each active collider in the
 * wanted layers, one after the other. RayCast takes the front of RayCastAll's sorted list, so it
 * does the same work. Start also connects BodyStep::Run to the loop, which moves loose bodies
 * until End disconnects it.
 */
#include "engine/physics/Physics.h"

#include "engine/base/Event.h"
#include "engine/physics/BodyStep.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

static bool IsIn(const Collider& collider, uint32_t layers) { return layers >> collider.Object().Layer() & 1; }

std::optional<RayHit> Physics::RayCast(const Ray& ray, float length, uint32_t layers)
{
    std::vector<RayHit> hits = RayCastAll(ray, length, layers);
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

std::vector<RayHit> Physics::RayCastAll(const Ray& ray, float length, uint32_t layers)
{
    std::vector<RayHit> hits;
    for (Collider* collider : Collider::All()) {
        if (!IsIn(*collider, layers)) continue;
        Shape shape = collider->WorldShape();
        std::optional<float> distance = shape.EnteredBy(ray);
        // A hit exactly at `length` still counts.
        if (!distance || *distance > length) continue;
        Vec3 point = ray.origin + ray.direction * *distance;
        hits.push_back({collider, *distance, point, shape.NearestTo(point).normal});
    }
    // The sort is stable, so that hits at equal distances stay in the order in which their
    // colliders became active, and RayCast's choice between them is repeatable.
    std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return hits;
}

std::vector<Collider*> Physics::Overlapping(Vec3 center, float radius, uint32_t layers)
{
    std::vector<Collider*> found;
    // The distance is below 0 for a centre inside the shape, so a ball wholly within a collider is
    // found too.
    for (Collider* collider : Collider::All())
        if (IsIn(*collider, layers) && collider->WorldShape().NearestTo(center).distance <= radius)
            found.push_back(collider);
    return found;
}

static Connection& AfterFixedStep()
{
    static auto* connection = new Connection;
    return *connection;
}

void Physics::Start()
{
    ComponentTypes::Register<Collider>("Collider");
    ComponentTypes::Register<RigidBody>("RigidBody");
    AfterFixedStep() = Loop::AfterFixedStep().Connect(BodyStep::Run);
}
void Physics::End() { AfterFixedStep().Disconnect(); }
