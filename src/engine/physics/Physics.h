// Finds the colliders that a ray hits or a ball touches, in all scenes. UiPointer tells which widget lies under a point
// of the screen.
// At rest: props that fall by themselves, and scenes in which the player can touch things. The fight doesn't use
// colliders; it has bodies of its own.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

class Collider;
struct Ray;

struct RayHit
{
    Collider* collider = nullptr;
    float distance = 0.0f;
    Vec3 point{0.0f};
    Vec3 normal{0.0f}; // points away from the collider
};

namespace Physics {

constexpr uint32_t AllLayers = 0xFFFFFFFF; // one bit for each layer
constexpr float Endless = std::numeric_limits<float>::max();

/// Returns the nearest hit. Colliders in which the ray starts are left out.
std::optional<RayHit> RayCast(const Ray& ray, float length = Endless, uint32_t layers = AllLayers);
/// Returns all hits, the nearest first.
std::vector<RayHit> RayCastAll(const Ray& ray, float length = Endless, uint32_t layers = AllLayers);
/// Returns the colliders that touch a ball at that position.
std::vector<Collider*> Overlapping(Vec3 center, float radius, uint32_t layers = AllLayers);

void Start();
void End();

}
