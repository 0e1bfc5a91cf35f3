#include "fight/presentation/BigScreen.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"

namespace {

constexpr int width = 1024, height = 426; // of the words' picture
constexpr int margin = 40, letters = 340;
constexpr Vec3 outOfSight{0.0f, -3000.0f, 0.0f};
constexpr float springSeconds = 0.4f;

std::shared_ptr<Mesh> Rectangle(Vec2 half)
{
    std::vector<MeshVertex> corners;
    for (Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)})
        corners.push_back({.position = {corner * half, 0.0f},
                           .normal = {0.0f, 0.0f, 1.0f},
                           .uv = {(1.0f - corner.x) * 0.5f, (1.0f - corner.y) * 0.5f}});
    return Mesh::Create(std::move(corners), {0, 1, 2, 0, 2, 3});
}

}

void BigScreen::OnCreated()
{
    MakeSurface();
    MakeWriter();
    Clear();
}

void BigScreen::MakeSurface()
{
    m_surface = SceneObject::Create("Words", &Object());
    auto& surface = m_surface->Add<MeshRenderer>();
    const auto material = std::make_shared<Material>();
    material->color = {0.0f, 0.0f, 0.0f, 1.0f};
    material->emissive = Color();
    material->texture = Texture::CreateTarget(width, height);
    material->isTwoSided = true;
    surface.mesh = Rectangle(size * 0.5f);
    surface.materials = {material};
    surface.castsShadow = surface.receivesShadow = false;
}

void BigScreen::MakeWriter()
{
    SceneObject& writer = SceneObject::Create("Words of the big screen");
    writer.SetPosition(outOfSight);
    m_writer = writer;
    SceneObject& text = SceneObject::Create("Text", &writer);
    text.SetLocalPosition({0.0f, 0.0f, 10.0f});
    text.SetLayer(Layers::TransparentFX);
    auto& label = text.Add<Label>();
    label.SetFontName("title");
    label.SetFontSize(letters);
    label.SetSize(width - margin, height - margin);
    auto& camera = writer.Add<Camera>();
    camera.isOrthographic = true;
    camera.orthographicSize = static_cast<float>(height) * 0.5f;
    camera.layers = Layers::Mask(Layers::TransparentFX);
    camera.order = 1; // the last one that sees a layer has its words
    camera.target = m_surface->Get<MeshRenderer>()->materials.front()->texture;
}

void BigScreen::Show(const std::string& text, Color color, Color background)
{
    if (!m_writer || !m_surface) return;
    auto* label = m_writer->GetInChildren<Label>(true);
    label->SetText(text);
    label->SetColor(color);
    m_writer->Get<Camera>()->background = background;
    m_writer->SetActive(true);
    m_surface->SetActive(true);
    m_surface->SetLocalScale(Vec3(0.6f, 0.6f, 1.0f));
    TweenScale::Begin(*m_surface, springSeconds, Vec3(1.0f), {.ease = Ease::BounceOut});
    m_secondsLeft = -1.0f;
}

void BigScreen::Clear(float seconds)
{
    m_secondsLeft = seconds;
    if (seconds > 0.0f) return;
    if (m_writer) m_writer->SetActive(false);
    if (m_surface) m_surface->SetActive(false);
}

void BigScreen::OnFrame()
{
    // Whoever sees the arena the other way round can read it all the same.
    const Camera* viewer = Camera::Main();
    if (m_writer && viewer) m_writer->Get<Camera>()->isMirrored = viewer->isMirrored;
    if (m_secondsLeft > 0.0f && (m_secondsLeft -= Time::Delta()) <= 0.0f) Clear();
}

void BigScreen::OnDestroyed()
{
    if (m_writer) m_writer->Destroy();
}

void BigScreen::Describe(Fields& f)
{
    MEMBERS(f, size);
    SKIPPED(f, m_surface, m_writer, m_secondsLeft);
}
