#include "engine/render/lights/StageLights.h"

#include "engine/render/effects/Billboard.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/lights/Light.h"
#include "engine/render/lights/LightBeam.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

#include <vector>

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

namespace {

struct Lamp
{
    Vec3 middle{0.0f}; // just in front of it
    float radius = 0.0f;
};

}

/// The lamps in a mesh that holds many. The corners of each lamp follow each other.
static std::vector<Lamp> LampsIn(const Mesh& mesh)
{
    constexpr float widest = 0.42f; // width of the largest lamp, and shortest distance to the next one, in metres
    std::vector<Lamp> lamps;
    Vec3 sum(0.0f), first(1e9f);
    float count = 0.0f;
    for (const MeshVertex& corner : mesh.Vertices()) {
        if (glm::distance(corner.position, first) > widest) {
            first = corner.position;
            sum = Vec3(0.0f);
            count = 0.0f;
            lamps.emplace_back();
        }
        sum += corner.position;
        const Vec3 middle = sum / ++count;
        lamps.back() = {middle + corner.normal * 0.2f, glm::distance(middle, first)};
    }
    return lamps;
}

static void AddHalos(MeshRenderer& lamps)
{
    constexpr float perRadius = 9.5f;
    for (const Lamp& lamp : LampsIn(*lamps.mesh)) {
        SceneObject& object = SceneObject::Create("Halo", &lamps.Object());
        object.SetLocalPosition(lamp.middle);
        Billboard& halo = object.Add<Billboard>();
        halo.size = Vec2(perRadius * lamp.radius);
        halo.color = lamps.materials.front()->emissive.WithAlpha(0.55f);
    }
}

/// Lets light fall through the air, from the object to the place of its child. Lamps that shine aslant swing.
static void AddBeam(SceneObject& lamp)
{
    const SceneObject* end = lamp.Find("End");
    if (!end) return;
    const Vec3 way = end->LocalPosition();
    lamp.SetLocalRotation(TurnTowards(way));
    auto& beam = lamp.Add<LightBeam>();
    beam.length = glm::length(way);
    beam.startWidth = 0.4f;
    beam.endWidth = 0.28f * beam.length;
    const bool isUpright = glm::length(Vec2(way.x, way.z)) < 0.1f; // a pendant lamp
    beam.sway = isUpright ? 0.0f : 9.0f;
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
    AddSun(stage);
    SetAir(stage.GetOrAdd<Atmosphere>());

    for (MeshRenderer* part : stage.GetAllInChildren<MeshRenderer>(true)) part->castsShadow = RisesAboveMat(*part);
}

void StageLights::LightHall(SceneObject& hall)
{
    for (MeshRenderer* part : hall.GetAllInChildren<MeshRenderer>(true)) {
        part->receivesShadow = part->castsShadow = false;
        if (part->Name().ends_with("Lamps")) AddHalos(*part);
    }
    for (int i = 0; i < hall.ChildCount(); ++i)
        if (hall.Child(i).Name() == "Beam") AddBeam(hall.Child(i));
}
