// A scene that shows what the renderer can do: `play --scene Gallery`.
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/Trail.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/models/Model.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "game/arena/ArenaSet.h"

namespace {

/// A star that flies in circles above the ring, with sparks and a trail, and pushes the ropes now and then.
struct Star : Component
{
    // When the ropes are pushed next, on the clock of Time::Now.
    float nextPush = 0.3f;

    void OnFrame() override
    {
        auto now = static_cast<float>(Time::Now());
        float angle = now * 6.0f;
        // The circle has a radius of 0.7, and at 6 radians per second a round takes about 1.05 s.
        // The height swings between 1.7 and 2.1.
        Object().SetPosition(Vec3(std::cos(angle) * 0.7f, 1.9f + 0.2f * std::sin(now * 9.0f), std::sin(angle) * 0.7f));
        if (now < nextPush) return;
        // Counted from the current frame, so a long pause leads to one push and not to several
        // that catch up.
        nextPush = now + 2.5f;
        for (Rope* rope : Scenes::FindComponents<Rope>()) rope->Push(Vec3(3.0f, 1.0f, 0.4f), Vec3(5.0f, 2.0f, 0.0f));
    }
};

// Trail and sparks are components of the same object as Star, so they move along with it. Both
// fade out, as the alpha of their end colours is 0.
void AddStar()
{
    SceneObject& star = SceneObject::Create("Star");
    star.Add<Star>();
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
}

Routine BuildGallery(Scene&)
{
    SceneObject& arena = ArenaSet::Build();
    std::vector<std::shared_ptr<Model>> figures = Resources::LoadAll<Model>("characters");
    // Centres the row: figures stand 1.2 apart, so the first is half the row's width to the left.
    // Three figures stand at -1.2, 0 and 1.2.
    float x = -0.6f * static_cast<float>(figures.size() - 1);
    for (const auto& figure : figures) {
        SceneObject& standing = figure->Instantiate();
        standing.SetPosition(Vec3(x, 0.0f, 0.0f));
        // Turned half round to face the camera, which stands at negative z.
        standing.SetRotation(FromEuler({0.0f, 180.0f, 0.0f}));
        x += 1.2f;
    }
    AddStar();

    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.SetPosition(Vec3(0.2f, 1.5f, -2.9f));
    Camera& camera = eye.Add<Camera>();
    camera.background = arena.Get<Atmosphere>()->haze; // the colour of the far end of the hall
    eye.LookAt(Vec3(0.0f, 1.05f, 0.0f));
    co_return;
}

}

void RegisterGallery() { Scenes::Register("Gallery", BuildGallery); }
