// A scene for looking at what the renderer can do: `play --scene Gallery`.
#include "engine/data/Resources.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/Crowd.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Model.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Rope.h"
#include "engine/render/StageLights.h"
#include "engine/render/Trail.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "game/arena/ArenaSet.h"

namespace {

SceneObject& Place(const char* path, Vec3 position, float turn)
{
    std::shared_ptr<Model> model = Resources::Load<Model>(path);
    SceneObject& object = model ? model->Instantiate() : SceneObject::Create(path);
    object.SetPosition(position);
    object.SetRotation(FromEuler(Vec3(0.0f, turn, 0.0f)));
    return object;
}

/// Sparks above the ring, something that flies in circles with a trail, and now and then a push into the ropes.
struct Show : Component
{
    float nextPush = 0.3f;
    void OnFrame() override
    {
        auto now = static_cast<float>(Time::Now());
        Object().SetPosition(
            Vec3(std::cos(now * 6.0f) * 0.7f, 1.9f + 0.2f * std::sin(now * 9.0f), std::sin(now * 6.0f) * 0.7f));
        if (now < nextPush) return;
        nextPush = now + 2.5f;
        for (Rope* rope : Scenes::FindComponents<Rope>())
            if (rope->start.x > 0.0f && rope->end.x > 0.0f) rope->Push(Vec3(3.0f, 1.0f, 0.4f), Vec3(9.0f, 2.0f, 0.0f));
    }
};

Routine BuildGallery(Scene&)
{
    SceneObject& arena = ArenaSet::Build();
    Place("characters/Falcon", Vec3(-0.8f, 0.0f, 0.0f), 70.0f);
    Place("characters/Titan", Vec3(0.8f, 0.0f, 0.0f), -70.0f);

    SceneObject& star = SceneObject::Create("Star");
    star.Add<Show>();
    Trail& trail = star.Add<Trail>();
    trail.startColor = Color{1.0f, 0.8f, 0.3f, 0.9f};
    trail.endColor = Color{1.0f, 0.2f, 0.1f, 0.0f};
    trail.isAdditive = true;
    ParticleSystem& sparks = star.Add<ParticleSystem>();
    sparks.isLooping = true;
    sparks.perSecond = 80.0f;
    sparks.coneAngle = 360.0f;
    sparks.startSpeed = {0.3f, 1.5f};
    sparks.size = {0.02f, 0.05f};
    sparks.startColor = Color{1.0f, 0.85f, 0.5f, 1.0f};
    sparks.endColor = Color{1.0f, 0.3f, 0.1f, 0.0f};
    sparks.stretch = 0.03f;

    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.SetPosition(Vec3(0.2f, 1.5f, 3.4f));
    Camera& camera = eye.Add<Camera>();
    camera.fieldOfView = 50.0f;
    camera.background = arena.Get<Atmosphere>()->haze; // the far end of the hall
    camera.LookAt(Vec3(0.0f, 1.05f, 0.0f));
    co_return;
}

}

void RegisterGallery() { Scenes::Register("Gallery", BuildGallery); }
