#include "engine/render/lights/StageLights.h"

#include "engine/render/effects/Billboard.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/lights/Light.h"
#include "engine/render/lights/LightBeam.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

static Light* AddLight(SceneObject& stage, const char* name, Color color, float intensity)
{
    SceneObject* lamp = stage.FindDeep(name);
    if (!lamp) return nullptr;
    Light& light = lamp->GetOrAdd<Light>();
    light.color = color;
    light.intensity = intensity;
    light.spotAngle = 84.0f;
    light.softness = 0.7f;
    light.range = 18.0f;
    lamp->LookAt(stage.ToWorld(Vec3(0.0f, 0.4f, 0.0f)));
    return &light;
}

/// Adds light beams from the far side of the truss across the ring.
static void AddBeams(SceneObject& stage)
{
    for (Vec2 corner : {Vec2(-4.0f, -4.0f), Vec2(4.0f, -4.0f), Vec2(-1.4f, -4.2f), Vec2(1.4f, -4.2f)}) {
        SceneObject& lamp = SceneObject::Create("Beam", &stage);
        lamp.SetLocalPosition(Vec3(corner.x, 6.1f, corner.y));
        lamp.SetLocalRotation(TurnTowards(Vec3(-corner.x * 0.5f, -6.0f, -corner.y * 0.45f)));
        lamp.Add<LightBeam>();
    }
}

/// Positions just in front of the lamps in a mesh that holds many. The corners of each lamp follow each other.
static std::vector<Vec3> LampsIn(const Mesh& mesh)
{
    constexpr float lampMetres = 0.5f; // largest width of a lamp, and shortest distance to the next one
    std::vector<Vec3> middles;
    Vec3 sum(0.0f), first(1e9f);
    float count = 0.0f;
    for (const MeshVertex& vertex : mesh.Vertices()) {
        if (glm::distance(vertex.position, first) > lampMetres) {
            first = vertex.position;
            sum = Vec3(0.0f);
            count = 0.0f;
            middles.emplace_back();
        }
        sum += vertex.position + vertex.normal * 0.2f;
        middles.back() = sum / ++count;
    }
    return middles;
}

static void AddHalos(MeshRenderer& lamps)
{
    for (Vec3 middle : LampsIn(*lamps.mesh)) {
        SceneObject& object = SceneObject::Create("Halo", &lamps.Object());
        object.SetLocalPosition(middle);
        Billboard& halo = object.Add<Billboard>();
        halo.size = Vec2(1.9f);
        halo.color = lamps.materials.front()->emissive.WithAlpha(0.55f);
    }
}

/// Adds the object that cameras use as their sun: shafts of light fall from its place, high above the stage.
static void AddSun(SceneObject& stage)
{
    SceneObject::Create("GodRaysDirection", &stage).SetLocalPosition({0.0f, 10.0f, -9.2f});
}

static void SetAir(Atmosphere& air)
{
    air.above = Color{0.34f, 0.38f, 0.50f, 1.0f};
    air.below = Color{0.24f, 0.21f, 0.24f, 1.0f};
    air.rim = Color{1.0f, 1.2f, 1.5f, 1.0f};
    air.front = Color{0.47f, 0.45f, 0.44f, 1.0f};
    air.haze = Color{0.055f, 0.075f, 0.15f, 1.0f};
    air.hazeStart = 7.0f;
    air.hazeEnd = 26.0f;
    air.thickestHaze = 0.75f;
}

/// Parts that end at the mat's height cast no shadow, since nothing below them could show it.
static bool RisesAboveMat(const MeshRenderer& part)
{
    if (!part.mesh) return true; // a rope creates its mesh when it is first drawn
    const Bounds& bounds = part.mesh->LocalBounds();
    return part.Object().ToWorld(bounds.center + bounds.extents).y > 0.1f;
}

void StageLights::Add(SceneObject& stage)
{
    if (Light* key = AddLight(stage, "Light_Key", Color{1.0f, 0.95f, 0.86f, 1.0f}, 2.0f)) key->castsShadow = true;
    AddLight(stage, "Light_Fill", Color{0.62f, 0.76f, 1.0f, 1.0f}, 0.5f);
    if (Light* back = AddLight(stage, "Light_Back", Color{0.80f, 0.90f, 1.0f, 1.0f}, 3.0f)) back->isForFigures = true;
    AddBeams(stage);
    AddSun(stage);
    SetAir(stage.GetOrAdd<Atmosphere>());

    const SceneObject* ring = stage.FindDeep("Ring");
    for (MeshRenderer* part : stage.GetAllInChildren<MeshRenderer>(true)) {
        bool isInRing = ring && part->Object().IsBelow(*ring);
        part->receivesShadow = isInRing;
        part->castsShadow = isInRing && RisesAboveMat(*part);
        if (part->Name().ends_with("Lamps")) AddHalos(*part);
    }
}
