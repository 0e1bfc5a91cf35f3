/*
 * Shows widgets on a rectangle in the scene. The widgets stand far below the scene's origin with a
 * camera of their own, which draws them into a texture that the rectangle's material wears. SetOn
 * switches both parts, and OnFrame follows the main camera's mirroring and lets a still screen
 * rest after a few pictures.
 */
#include "engine/ui/WidgetScreen.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

// In the texture, u falls as x grows and v falls as y grows: the corner at (-1, -1) gets (1, 1),
// the one at (1, 1) gets (0, 0).
static std::shared_ptr<Mesh> Rectangle(Vec2 half)
{
    std::vector<MeshVertex> corners;
    for (Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)})
        corners.push_back({.position = {corner * half, 0.0f},
                           .normal = {0.0f, 0.0f, 1.0f},
                           .uv = {(1.0f - corner.x) * 0.5f, (1.0f - corner.y) * 0.5f}});
    return Mesh::Create(std::move(corners), {0, 1, 2, 0, 2, 3});
}

void WidgetScreen::Describe(Fields& f)
{
    MEMBERS(f, metres, units, widgetLayer, isStill);
    SKIPPED(f, m_surface, m_widgets, m_picturesLeft, m_drawn);
}

void WidgetScreen::OnCreated()
{
    // The surface comes first, since the viewer draws into its texture.
    MakeSurface();
    MakeWidgets();
    SetOn(false);
}

void WidgetScreen::MakeSurface()
{
    m_surface = SceneObject::Create("Picture", &Object());
    auto& surface = m_surface->Add<MeshRenderer>();
    const auto material = std::make_shared<Material>();
    material->color = {0.0f, 0.0f, 0.0f, 1.0f};
    material->emissive = Color();
    material->texture = Texture::CreateTarget(static_cast<int>(units.x), static_cast<int>(units.y));
    material->isTwoSided = true;
    surface.mesh = Rectangle(metres * 0.5f);
    surface.materials = {material};
    surface.castsShadow = surface.receivesShadow = false;
}

void WidgetScreen::MakeWidgets()
{
    constexpr float outOfSight = -3000.0f, apart = 3000.0f;
    m_widgets = SceneObject::Create("Widgets of " + Name());
    // Each layer has its own height, 3000 apart: layer 2 lies at -9000.
    m_widgets->SetPosition({0.0f, outOfSight - apart * static_cast<float>(widgetLayer), 0.0f});
    SceneObject& object = SceneObject::Create("Viewer", m_widgets.Get());
    object.SetLocalPosition({0.0f, 0.0f, -10.0f});
    auto& viewer = object.Add<Camera>();
    viewer.isOrthographic = true;
    viewer.orthographicSize = units.y * 0.5f;
    viewer.layers = Layers::Mask(widgetLayer);
    viewer.order = 1; // draws late, since the last camera that sees a layer draws its widgets
    viewer.target = m_surface->Get<MeshRenderer>()->materials.front()->texture;
    m_drawn = viewer.afterDraw.Connect([this] { --m_picturesLeft; });
}

Camera& WidgetScreen::Viewer() const { return *m_widgets->GetInChildren<Camera>(true); }

void WidgetScreen::SetOn(bool isOn)
{
    constexpr int settlingPictures = 3;
    if (!m_widgets || !m_surface) return;
    m_picturesLeft = settlingPictures;
    m_widgets->SetLayer(widgetLayer, true);
    m_widgets->SetActive(isOn);
    m_surface->SetActive(isOn);
}

// Asks the surface, because the widgets of a still screen are switched off while it is on.
bool WidgetScreen::IsOn() const { return m_surface && m_surface->IsSetActive(); }

void WidgetScreen::OnFrame()
{
    if (!IsOn()) return;
    // A mirrored camera gets a mirrored screen, so that its words can be read.
    const Camera* looking = Camera::Main();
    if (looking && Viewer().isMirrored != looking->isMirrored) {
        Viewer().isMirrored = looking->isMirrored;
        // Wakes the widgets and starts the count again, so that a still screen is drawn anew in
        // its new direction.
        SetOn(true);
    }
    // The surface stays active and keeps showing the last picture in the texture.
    if (isStill && m_picturesLeft <= 0) m_widgets->SetActive(false);
}

void WidgetScreen::OnDestroyed()
{
    // They were created without a parent, so they wouldn't go with this object.
    if (m_widgets) m_widgets->Destroy();
}
