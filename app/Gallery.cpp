// A scene for looking at what the renderer can do: `play --scene Gallery`.
#include "engine/data/Resources.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Model.h"
#include "engine/scene/Scenes.h"

namespace {

SceneObject& Place(const char* path, Vec3 position, float turn)
{
    std::shared_ptr<Model> model = Resources::Load<Model>(path);
    SceneObject& object = model ? model->Instantiate() : SceneObject::Create(path);
    object.SetPosition(position);
    object.SetRotation(FromEuler(Vec3(0.0f, turn, 0.0f)));
    return object;
}

Light& AddLight(LightKind kind, Vec3 position, Vec3 target, Color color, float intensity)
{
    SceneObject& object = SceneObject::Create("Light");
    object.SetPosition(position);
    Light& light = object.Add<Light>();
    light.kind = kind;
    light.color = color;
    light.intensity = intensity;
    light.LookAt(target);
    return light;
}

Routine BuildGallery(Scene&)
{
    Place("arenas/Arena", Vec3(0.0f), 0.0f);
    Place("characters/Falcon", Vec3(-0.8f, 0.0f, 0.0f), 70.0f);
    Place("characters/Titan", Vec3(0.8f, 0.0f, 0.0f), -70.0f);

    Light& key = AddLight(LightKind::Spot, Vec3(3.0f, 6.2f, 4.2f), Vec3(0.0f), Color{1.0f, 0.95f, 0.85f, 1.0f}, 2.2f);
    key.castsShadow = true;
    key.spotAngle = 90.0f;
    AddLight(LightKind::Spot, Vec3(-4.2f, 6.2f, 2.0f), Vec3(0.0f), Color{0.6f, 0.75f, 1.0f, 1.0f}, 0.9f).spotAngle =
        90.0f;
    AddLight(LightKind::Spot, Vec3(-2.0f, 6.2f, -4.2f), Vec3(0.0f), Color{0.7f, 0.8f, 1.0f, 1.0f}, 1.6f).spotAngle =
        90.0f;
    SceneObject::Create("Air").Add<Atmosphere>();

    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.SetPosition(Vec3(0.3f, 1.5f, 5.6f));
    Camera& camera = eye.Add<Camera>();
    camera.fieldOfView = 40.0f;
    camera.LookAt(Vec3(0.0f, 1.0f, 0.0f));
    co_return;
}

}

void RegisterGallery() { Scenes::Register("Gallery", BuildGallery); }
