/*
 * Draws the solid and transparent objects of a view, and the shadow maps they are lit with. Both
 * kinds of pass take the same path: Choose picks the visible items, MakeGroups joins equal ones
 * and sorts the groups, UploadInstances sends their places to one buffer, and DrawGroup draws each
 * group with the shader for its look. These lists and the buffer are shared, so a pass must finish
 * drawing before the next begins. The shadow maps must be drawn before the picture, since grouping
 * asks them which objects they cover.
 */
#include "engine/render/ScenePainter.h"

#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/lights/Light.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <epoxy/gl.h>
#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <tuple>

/// Converts a colour as seen on the screen to linear light.
static Vec3 Linear(Color color) { return Vec3(color.r * color.r, color.g * color.g, color.b * color.b); }

// Needs a current graphics context, as does the destructor.
ScenePainter::ScenePainter() { glGenBuffers(1, &m_instanceBuffer); }
ScenePainter::~ScenePainter() { glDeleteBuffers(1, &m_instanceBuffer); }

// --- Which items, in which order

namespace {

/// A ball that encloses a drawn item.
struct Ball
{
    Vec3 center;
    float radius;
};

// Figures bring their own ball, as their bones move them. For other items, the mesh's ball grows
// by the largest of the three axis scales: a radius of 0.5 scaled by 1, 2 and 1 becomes 1, so it
// still encloses the stretched mesh.
Ball Around(const DrawItem& item)
{
    if (item.skin) return {item.skin->Center(), item.skin->Radius()};
    const Bounds& bounds = item.mesh->LocalBounds();
    const float scale = std::max(
        {glm::length(Vec3(item.toWorld[0])), glm::length(Vec3(item.toWorld[1])), glm::length(Vec3(item.toWorld[2]))});
    return {Vec3(item.toWorld * Vec4(bounds.center, 1.0f)), bounds.Radius() * scale};
}

bool IsSeen(const DrawItem& item, const Frustum& frustum)
{
    if (!item.crowd.empty()) return true; // the crowd selects its visible instances itself
    const Ball ball = Around(item);
    return frustum.Sees(ball.center, ball.radius);
}

}

// Keeps pointers into the view's items, so the view mustn't change until the pass is drawn. For
// shadow maps, crowds and transparent items are left out, whatever their castsShadow says.
void ScenePainter::Choose(const SceneView& view, const Frustum& frustum, bool onlyCasters)
{
    m_chosen.clear();
    for (const DrawItem& item : view.items) {
        if (onlyCasters && (!item.castsShadow || !item.crowd.empty() || item.material->isTransparent)) continue;
        if (IsSeen(item, frustum)) m_chosen.push_back(&item);
    }
}

// Sorting by key puts equal items side by side, so comparing each with the last group is enough.
// Two equal chairs and a table become two groups, one with instances 0 and 1, one with instance 2.
// The eye is the lamp's place in shadow passes.
void ScenePainter::MakeGroups(Vec3 eye)
{
    auto key = [](const DrawItem* item) {
        return std::tuple(item->skin != nullptr, item->mesh, item->part, item->material, item->isInsideOut);
    };
    std::sort(m_chosen.begin(), m_chosen.end(), [&](auto* a, auto* b) { return key(a) < key(b); });
    m_groups.clear();
    m_instances.clear();
    m_farthest = 0.0f;
    for (const DrawItem* item : m_chosen) {
        // Figures can't share a draw call, since each has its own bones; nor can transparent objects, whose order
        // matters.
        bool joins = !m_groups.empty() && key(m_groups.back().like) == key(item) && !item->skin &&
                     item->crowd.empty() && !item->material->isTransparent;
        // The distance starts far beyond real ones, so that the first item's distance replaces it.
        if (!joins) m_groups.push_back({item, m_instances.size(), 0, 1e9f, false});
        Add(*item, eye);
    }
    // Solid objects from front to back, so that hidden pixels cost nothing, followed by the figures (see Draw); then
    // transparent ones from back to front.
    std::sort(m_groups.begin(), m_groups.end(), [](const Group& a, const Group& b) {
        // Only the groups change places here. Their instances stay where they are, and
        // firstInstance still finds them.
        bool isTransparent = a.like->material->isTransparent;
        if (isTransparent != b.like->material->isTransparent) return !isTransparent;
        if (isTransparent) return a.distance > b.distance;
        if (bool(a.like->skin) != bool(b.like->skin)) return !a.like->skin;
        return a.distance < b.distance;
    });
}

// Appends to the last group only, which keeps the instances of a group next to each other in the
// buffer.
void ScenePainter::Add(const DrawItem& item, Vec3 eye)
{
    Group& group = m_groups.back();
    if (!item.crowd.empty()) {
        m_instances.insert(m_instances.end(), item.crowd.begin(), item.crowd.end());
        group.instances += static_cast<int>(item.crowd.size());
        constexpr float size = 3.0f; // more than that of anybody in the crowd, in metres
        for (const MeshInstance& one : item.crowd) {
            const float distance = glm::distance(eye, one.Place());
            group.distance = std::min(group.distance, distance);
            m_farthest = std::max(m_farthest, distance + size);
        }
        // Crowds skip the test below, so they are never drawn with shadows on them.
        return;
    }
    m_instances.emplace_back(item.toWorld, item.tint);
    ++group.instances;
    // A floor whose centre is 5 metres away, with a radius of 10, counts as 15 metres away. A vase
    // at 6 metres with a radius of 0.5 counts as 6.5 and is drawn first.
    const auto [center, radius] = Around(item);
    // Measured to the item's far side, so that a large floor counts as behind the objects on it.
    const float farSide = glm::distance(eye, center) + radius;
    group.distance = std::min(group.distance, farSide);
    m_farthest = std::max(m_farthest, farSide);
    // Figures only get the shadows of the finer map, since the coarse one would look bad on them.
    const ShadowMap& map = item.skin ? m_selfShadows : m_shadows;
    // One instance within the map is enough to draw the whole group with the shadow shader.
    group.isShadowed = group.isShadowed || (item.receivesShadow && map.Sees(center, radius));
}

void ScenePainter::UploadInstances()
{
    glBindBuffer(GL_ARRAY_BUFFER, m_instanceBuffer);
    // Replaces the whole storage, so draw calls already issued keep the data they were given.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_instances.size() * sizeof(MeshInstance)),
                 m_instances.data(), GL_STREAM_DRAW);
}

// --- Drawing

/// Leaves out the lamps that are too far away for anything in the picture, since the shaders take only a few.
void ScenePainter::SetLights(Shader& shader, bool isForFigures) const
{
    std::array<Vec4, SceneShaders::mostLights> places{}, aims{}, colors{};
    size_t count = 0;
    for (const Light* light : Light::All()) {
        // Ends the list instead of skipping one lamp: for other objects, whatever follows the
        // first lamp for figures in Light::All() is left out too. If there are too many lamps, the
        // earlier ones win.
        if (count == places.size() || (light->isForFigures && !isForFigures)) break;
        const SceneObject& object = light->Object();
        const bool reachesAll = light->kind == LightKind::Directional;
        // Nothing drawn is farther from the eye than m_farthest. If that is 20 metres and the
        // range is 5, a lamp 26 metres away can't reach anything and is skipped.
        if (!reachesAll && glm::distance(m_eye, object.Position()) > m_farthest + light->range) continue;
        Vec3 forward = object.Forward(), strength = Linear(light->color) * light->intensity;
        // The fourth number is 0 for directional lights, which have no place, and otherwise one
        // over the squared range: 0.01 for a range of 10.
        places[count] = light->kind == LightKind::Directional
                            ? Vec4(-forward, 0.0f)
                            : Vec4(object.Position(), 1.0f / (light->range * light->range));
        // No cosine is below -1, so a cone with this edge takes in every direction. Spots replace
        // it below.
        aims[count] = Vec4(0.0f, 0.0f, 0.0f, -1.0f);
        colors[count] = Vec4(strength, 1.0f);
        if (light->kind == LightKind::Spot) {
            float edge = Radians(light->spotAngle * 0.5f);
            // An angle of 60 degrees with softness 0.5 gives an outer edge at 30 degrees and an
            // inner one at 15. Their cosines, 0.866 and 0.966, differ by 0.1, so the stored factor
            // is about 10. The lower limits keep the division from failing for hard edges.
            float outer = std::cos(edge), inner = std::cos(edge * (1.0f - std::clamp(light->softness, 0.01f, 1.0f)));
            aims[count] = Vec4(forward, outer);
            colors[count].w = 1.0f / std::max(inner - outer, 1e-4f);
        }
        ++count;
    }
    shader.Set("lightCount", static_cast<int>(count));
    shader.Set("lightPlace", places);
    shader.Set("lightAim", aims);
    shader.Set("lightColor", colors);
}

Shader& ScenePainter::Use(unsigned look, const Mat4& viewProjection)
{
    Shader& shader = m_shaders.Get(look);
    shader.Use();
    // A shader keeps its values between draw calls, so those that are the same for the whole pass
    // are set once per look. Each pass must reset m_isSet, or it would draw with the matrix and
    // lights of the one before.
    if (m_isSet[look]) return shader;
    m_isSet[look] = true;
    shader.Set("viewProjection", viewProjection);
    if (look & SceneShaders::DepthOnly) return shader;

    static const Atmosphere plain;
    const Atmosphere& air = Atmosphere::Current() ? *Atmosphere::Current() : plain;
    const bool isForFigures = look & SceneShaders::Skinned;
    SetLights(shader, isForFigures);
    shader.Set("above", Linear(air.above));
    shader.Set("below", Linear(air.below));
    shader.Set("rim", Linear(air.rim));
    shader.Set("front", Linear(air.front));
    shader.Set("hallLeft", Linear(air.left));
    shader.Set("hallRight", Linear(air.right));
    shader.Set("hazeColor", Vec3(air.haze.r, air.haze.g, air.haze.b));
    // A haze from 10 to 30 metres gives a factor of 0.05. The minimum avoids dividing by zero if
    // both ends are equal.
    shader.Set("haze", Vec3(air.hazeStart, 1.0f / std::max(air.hazeEnd - air.hazeStart, 0.01f), air.thickestHaze));
    shader.Set("exposure", air.exposure * (1.0f + Atmosphere::flash));
    shader.Set("eye", m_eye);
    const ShadowMap& map = isForFigures ? m_selfShadows : m_shadows;
    shader.Set("worldToShadow", map.FromWorld());
    const float texels = isForFigures ? 2.6f : 0.85f; // softness of the shadows' edges, in texels of the map
    shader.Set("shadowStep", texels / static_cast<float>(map.Side()));
    shader.Set("picture", 0);
    // These numbers must match the texture units that Draw binds: 1 for the general map, 2 for the
    // finer one of the figures.
    shader.Set("shadows", isForFigures ? 2 : 1);
    return shader;
}

void ScenePainter::DrawGroup(const Group& group, const Mat4& viewProjection, unsigned look)
{
    const DrawItem& item = *group.like;
    const Material& material = *item.material;
    if (item.skin) look |= SceneShaders::Skinned;
    if (!item.crowd.empty()) look |= SceneShaders::Crowd;
    // Depth passes need neither textures nor shadows, so they get by with few shaders.
    if (!(look & SceneShaders::DepthOnly)) {
        if (material.texture) look |= SceneShaders::Textured;
        if (material.texture && material.fade > 0.0f) look |= SceneShaders::Fading;
        if (group.isShadowed) look |= SceneShaders::Shadowed;
    }
    Shader& shader = Use(look, viewProjection);
    if (item.skin) {
        // Set for every group, not once per look, since each figure is a group of its own with its
        // own bones.
        shader.Set("bones", item.skin->BoneRows());
        shader.Set("flexed", item.skin->Flexed());
        shader.Set("ground", item.skin->floorHeight);
    }
    if (!(look & SceneShaders::DepthOnly)) {
        const Color& color = material.color;
        float gloss = 1.0f - std::clamp(material.roughness, 0.0f, 1.0f);
        shader.Set("baseColor", Vec4(color.r, color.g, color.b, color.a));
        const Color& glow = material.emissive;
        shader.Set("emissive", Vec3(glow.r, glow.g, glow.b));
        // Glowing things shine through the haze: without glow the share is 1, with a strongest
        // channel of 0.4 it is 0.7, and from 1 upwards it stays at 0.25.
        shader.Set("hazeShare", 1.0f - 0.75f * std::min(std::max({glow.r, glow.g, glow.b}), 1.0f));
        shader.Set("shine", 0.6f * gloss);
        // The remainder is taken in double precision, before the time becomes a float, so movement
        // stays smooth in long sessions. At 7205.5 seconds the shader gets 5.5.
        shader.Set("movement", Vec2(static_cast<float>(std::fmod(Time::Now(), 3600.0)), item.excitement));
        if (material.texture) {
            // converts an area that is measured from below, since textures begin at the top
            const auto fromAbove = [](Vec4 area) { return Vec4(area.x, area.y, area.z, 1.0f - area.y - area.w); };
            // An area at the bottom with y 0 and height 0.25 starts at 0.75 when measured from
            // above.
            shader.Set("pictureArea", fromAbove(material.textureArea));
            if (look & SceneShaders::Fading) {
                shader.Set("nextArea", fromAbove(material.nextArea));
                shader.Set("fade", material.fade);
            }
            glBindTexture(GL_TEXTURE_2D, material.texture->Handle());
        }
    }
    if (material.isTwoSided) glDisable(GL_CULL_FACE);
    // Turns the pass's winding around for this item only; it is set back after the draw call,
    // since the next group expects it.
    if (item.isInsideOut) glFrontFace(m_isTurnedOver ? GL_CCW : GL_CW);
    item.mesh->Bind(m_instanceBuffer, group.firstInstance * sizeof(MeshInstance));
    item.mesh->Draw(item.mesh->Parts()[static_cast<size_t>(item.part)], group.instances);
    if (item.isInsideOut) glFrontFace(m_isTurnedOver ? GL_CW : GL_CCW);
    if (material.isTwoSided) glEnable(GL_CULL_FACE);
}

void ScenePainter::Draw(const SceneView& view, const Mat4& viewProjection)
{
    Choose(view, view.frustum, false);
    // Returns before any graphics state is changed.
    if (m_chosen.empty()) return;
    m_eye = view.eye;
    MakeGroups(view.eye);
    UploadInstances();

    m_isSet.reset();
    glActiveTexture(GL_TEXTURE2);
    glBindTexture(GL_TEXTURE_2D, m_selfShadows.Handle());
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, m_shadows.Handle());
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    // cameras that draw into a texture draw it upside down
    m_isTurnedOver = bool(view.camera->target) != view.camera->isMirrored;
    glFrontFace(m_isTurnedOver ? GL_CW : GL_CCW);
    bool isBlending = false, hasFlushed = false;
    for (const Group& group : m_groups) {
        // Transparent groups are sorted last, so blending is switched on once and stays on to the
        // end. They are still tested against the depth of solid objects but write none.
        if (group.like->material->isTransparent && !std::exchange(isBlending, true)) {
            glEnable(GL_BLEND);
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            glDepthMask(GL_FALSE);
        }
        // The driver draws the hall while this thread computes the figures' many vertices.
        if (group.like->skin && !std::exchange(hasFlushed, true)) glFlush();
        DrawGroup(group, viewProjection, 0);
    }
    // The mask must be on again before the next camera clears its depth, and flat drawing expects
    // the depth test to be off.
    glDisable(GL_BLEND);
    glDepthMask(GL_TRUE);
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
}

/// The light's view matrix.
static Mat4 ShadowView(const Light& light)
{
    Mat4 view = SeenFrom(light.Object());
    // Directional light covers a box around its object: a shadowSize of 20 reaches 10 metres to
    // each side, and range counts both ahead and behind. Other lights use a cone, in which things
    // nearer than 0.5 are cut off.
    float half = light.shadowSize * 0.5f;
    return light.kind == LightKind::Directional
               ? glm::ortho(-half, half, -half, half, -light.range, light.range) * view
               : glm::perspective(Radians(light.shadowAngle), 1.0f, 0.5f, light.range) * view;
}

/// The light's view of the figures in front of the camera: the nearest one, and those close to it.
static std::optional<Mat4> ViewOfFigures(const Light& light, const SceneView& view)
{
    constexpr float widest = 2.1f; // in metres; with a larger radius, the shadows would look coarse
    std::vector<const SkinnedMesh*> figures;
    for (const DrawItem& item : view.items)
        if (item.skin && view.frustum.Sees(item.skin->Center(), item.skin->Radius())) figures.push_back(item.skin);
    if (figures.empty()) return std::nullopt;
    // The nearest figure comes first and is always included; the ball then grows around the others
    // in turn.
    std::ranges::sort(figures, {}, [&](auto* figure) { return glm::distance(view.eye, figure->Center()); });
    Vec3 center = figures.front()->Center();
    float radius = figures.front()->Radius();
    for (const SkinnedMesh* figure : figures) {
        const Vec3 way = figure->Center() - center;
        const float apart = glm::length(way);
        // The radius around both figures; if one lies within the other, the larger one's.
        const float both = std::max((apart + radius + figure->Radius()) * 0.5f, figure->Radius());
        // Two balls of radius 1 whose centres are 1 apart fit into one of 1.5, and the centre
        // moves halfway. At 3 apart they would need 2.5, which is too wide. Such a figure is
        // skipped, but a later one may still fit.
        if (apart + figure->Radius() <= radius || both > widest) continue;
        center += way * std::min((both - radius) / std::max(apart, 1e-4f), 1.0f);
        radius = both;
    }
    const Vec3 lamp = light.Object().Position();
    const float away = glm::distance(lamp, center);
    // A lamp within the ball or close to it has no useful cone around it, and asin takes no values
    // above 1.
    if (away < radius * 1.2f) return std::nullopt;
    // With a radius of 2 and the lamp 10 away, the angle is about 23 degrees and the depth reaches
    // from 6 to 12. The extra room in front lets objects just before the figures cast shadows on
    // them.
    const float angle = 2.0f * std::asin(radius / away), nearest = std::max(away - 2.0f * radius, 0.3f);
    return glm::perspective(angle, 1.0f, nearest, away + radius) * SeenFrom(lamp, TurnTowards(center - lamp));
}

void ScenePainter::DrawShadows(const SceneView& view)
{
    // Both maps are switched off first, so that each early return leaves no shadows of an earlier
    // frame behind.
    m_shadows.SetOff();
    m_selfShadows.SetOff();
    // Only the first light can cast shadows.
    const Light* light = Light::All().empty() ? nullptr : Light::All().front();
    if (!light || !light->castsShadow) return;
    const Vec3 lamp = light->Object().Position();
    DrawShadows(view, m_shadows, lamp, ShadowView(*light));
    if (!light->shadesFigures || light->kind != LightKind::Spot) return;
    if (const std::optional<Mat4> figures = ViewOfFigures(*light, view))
        DrawShadows(view, m_selfShadows, lamp, *figures);
}

void ScenePainter::DrawShadows(const SceneView& view, ShadowMap& map, Vec3 lamp, const Mat4& viewProjection)
{
    map.Begin(viewProjection);
    Choose(view, map.Seen(), true);
    MakeGroups(lamp);
    UploadInstances();
    m_isSet.reset();
    // The lamp's matrices flip nothing, so the winding is the usual one.
    m_isTurnedOver = false;
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CCW);
    // keeps surfaces from casting false shadows on themselves
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2.0f, 4.0f);
    for (const Group& group : m_groups) DrawGroup(group, viewProjection, SceneShaders::DepthOnly);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
}
