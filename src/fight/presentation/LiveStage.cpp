#include "fight/presentation/LiveStage.h"

#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/render/lights/Light.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiMirror.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <cmath>
#include <utility>

static constexpr float viewAngle = 22.0f; // of the camera, in degrees

/// Moves the stage to the first place where no other picture's wrestler stands.
static void Place(SceneObject& stage)
{
    // metres from the ring to the first stage, and from each stage to the next. The stages lie behind the ring, so that
    // wrestlers who turn to the main camera are seen from the front here, too.
    constexpr float away = 400.0f, apart = 30.0f;
    static auto& stages = *new std::vector<Ref<SceneObject>>;
    auto place = std::ranges::find(stages, nullptr, &Ref<SceneObject>::Get);
    if (place == stages.end()) place = stages.emplace(place);
    *place = stage;
    stage.SetPosition({apart * static_cast<float>(place - stages.begin()), 0.0f, away});
}

void LiveStage::Open(Picture& picture)
{
    Close();
    m_root = SceneObject::Create("LiveStage");
    Scenes::KeepAcrossLoads(*m_root); // the wrestlers stay as long as the picture, and are there at once
    Place(*m_root);
    AddLights();
    m_eye = SceneObject::Create("Camera", m_root.Get());
    Camera& camera = m_eye->Add<Camera>();
    camera.fieldOfView = viewAngle;
    camera.farPlane = 16.0f;
    camera.background = Color{0.0f, 0.0f, 0.0f, 0.0f};
    camera.isMirrored = UiMirror::Turns(picture.Object());
    const auto pixels = [](int units) { return ToInt(static_cast<float>(units) * UiRoot::PixelsPerUnit()); };
    camera.target = Texture::CreateTarget(pixels(picture.Width()), pixels(picture.Height()));
    picture.SetTexture(camera.target);
}

void LiveStage::Close()
{
    if (m_root) m_root->Destroy();
    m_root = nullptr;
}

float LiveStage::DistanceFor(float height) { return 0.5f * height / std::tan(Radians(0.5f * viewAngle)); }

void LiveStage::Show(Picture& picture)
{
    m_eye->SetActive(picture.IsEnabled() && picture.FinalAlpha() > 0.0f);
    FitPixels(picture);
}

/// A warm light from the front, a cool one from the side, and a strong one behind, which draws the outline.
void LiveStage::AddLights()
{
    struct Lamp
    {
        Vec3 place;
        Color color;
        float intensity;
    };
    const Lamp lamps[] = {{{1.6f, 2.9f, -3.2f}, {1.0f, 0.95f, 0.86f, 1.0f}, 2.6f},
                          {{-2.8f, 1.6f, -1.8f}, {0.62f, 0.76f, 1.0f, 1.0f}, 0.9f},
                          {{-1.2f, 3.0f, 2.8f}, {0.85f, 0.92f, 1.0f, 1.0f}, 3.4f}};
    for (const Lamp& lamp : lamps) {
        SceneObject& object = SceneObject::Create("Lamp", m_root.Get());
        object.SetLocalPosition(lamp.place);
        Light& light = object.Add<Light>();
        light.kind = LightKind::Point;
        light.color = lamp.color;
        light.intensity = lamp.intensity;
        light.range = 9.0f;
        light.isForFigures = true;
    }
}

/// Draws as many pixels as the picture has on the screen, once it has stopped growing or shrinking.
void LiveStage::FitPixels(Picture& picture)
{
    constexpr float allowed = 0.04f; // the part by which the sizes may differ
    auto& target = m_eye->Get<Camera>()->target;
    const auto corners = picture.WorldCorners();
    const Vec2 wanted = glm::abs(UiRoot::WorldToScreen(corners[2]) - UiRoot::WorldToScreen(corners[0]));
    const bool isSettled = std::exchange(m_pixels, wanted) == wanted;
    const auto now = static_cast<float>(target->Height());
    if (!isSettled || wanted.y < 1.0f || std::abs(wanted.y - now) <= allowed * now) return;
    target = Texture::CreateTarget(ToInt(wanted.x), ToInt(wanted.y));
    picture.SetTexture(target);
}
