// Queries of the colliders in all scenes. UiPointer tells which widget lies under a point of the screen.
// At rest: a prop that falls by itself, and a scene that is touched; fighters have bodies of the fight's own.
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
    Vec3 normal{0.0f}; // away from the collider
};

namespace Physics {

constexpr uint32_t AllLayers = 0xFFFFFFFF; // a bit for each layer
constexpr float Endless = std::numeric_limits<float>::max();

/// The nearest hit. Colliders that contain the ray's start are left out.
std::optional<RayHit> RayCast(const Ray& ray, float length = Endless, uint32_t layers = AllLayers);
/// All hits, the nearest first.
std::vector<RayHit> RayCastAll(const Ray& ray, float length = Endless, uint32_t layers = AllLayers);
/// Colliders that touch a ball at that position.
std::vector<Collider*> Overlapping(Vec3 center, float radius, uint32_t layers = AllLayers);

void Start();
void End();

}
