/*
 * Lights a stage: it sets up lights on the lamps found by name, hangs four beams above, adds an
 * atmosphere and limits shadows to the parts of the ring. Lights are reused if present, but beams
 * are created anew by each call.
 */
#include "engine/render/StageLights.h"

#include "engine/render/Atmosphere.h"
#include "engine/render/Light.h"
#include "engine/render/LightBeam.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

// Returns null, and adds nothing, if the stage has no object of that name.
static Light* AddLight(SceneObject& stage, const char* name, Color color, float intensity)
{
    SceneObject* lamp = stage.FindDeep(name);
    if (!lamp) return nullptr;
    Light& light = lamp->GetOrAdd<Light>();
    light.color = color;
    light.intensity = intensity;
    light.spotAngle = 80.0f;
    light.range = 16.0f;
    light.LookAt(stage.ToWorld(Vec3(0.0f, 0.6f, 0.0f)));
    return &light;
}

/// From each corner of the truss across the ring.
static void AddBeams(SceneObject& stage)
{
    for (Vec2 corner : {Vec2(-4.0f, -4.0f), Vec2(4.0f, -4.0f), Vec2(-1.4f, -4.2f), Vec2(1.4f, -4.2f)}) {
        SceneObject& lamp = SceneObject::Create("Beam", &stage);
        lamp.SetLocalPosition(Vec3(corner.x, 6.1f, corner.y));
        // From (-4, 6.1, -4) the direction is (2, -6, 1.8), so that beam leans inwards and passes
        // (-2, 0.1, -2.2).
        lamp.SetLocalRotation(TurnTowards(Vec3(-corner.x * 0.5f, -6.0f, -corner.y * 0.45f)));
        lamp.Add<LightBeam>();
    }
}

void StageLights::Add(SceneObject& stage)
{
    if (Light* key = AddLight(stage, "Light_Key", Color{1.0f, 0.95f, 0.86f, 1.0f}, 2.4f)) key->castsShadow = true;
    AddLight(stage, "Light_Fill", Color{0.62f, 0.76f, 1.0f, 1.0f}, 0.9f);
    AddLight(stage, "Light_Back", Color{0.75f, 0.86f, 1.0f, 1.0f}, 2.2f);
    AddBeams(stage);
    stage.GetOrAdd<Atmosphere>();

    const SceneObject* ring = stage.FindDeep("Ring");
    for (MeshRenderer* part : stage.GetAllInChildren<MeshRenderer>(true)) {
        // Without a ring this is false for each part, so none casts or receives shadows.
        bool isInRing = ring && part->Object().IsBelow(*ring);
        part->receivesShadow = isInRing;
        part->castsShadow = isInRing && part->Name() != "Mat";
    }
}
