#include "fight/presentation/SkinSurface.h"

#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

/// Whether hands lie on the skin that this joint moves. They sink into hair, and pass those of the opponent.
static bool CanBeHeld(const std::string& joint)
{
    constexpr std::array others{"Hand", "Finger", "Thumb", "Hair", "Braid", "Beard", "Hat"};
    return std::ranges::none_of(others, [&](const char* other) { return joint.starts_with(other); });
}

SkinPatch::Gap SkinPatch::To(Vec3 place, Vec3 facing) const
{
    constexpr float behind = 1e9f, aside = 0.3f; // aside: how far the skin may be turned away, from 0 to 1
    float nearest = behind;
    const auto squared = [&](const Point& point) {
        return glm::dot(point.out, facing) > aside ? behind : glm::dot(place - point.place, place - point.place);
    };
    for (const Point& point : m_points) nearest = std::min(nearest, squared(point));
    constexpr float nowhere = 1.0f; // metres
    if (nearest == behind) return {nowhere, -facing};
    // The mean over all points near the place, so that nothing leaps from one point of the skin to the next. Points
    // count less the farther they are: `spread` metres beyond the nearest one, about a third.
    constexpr float spread = 0.012f, farthest = 4.0f;
    float all = 0.0f, metres = 0.0f;
    Vec3 out(0.0f);
    for (const Point& point : m_points) {
        const float beyond = (squared(point) - nearest) / (spread * spread);
        if (beyond > farthest) continue;
        const float weight = std::exp(-beyond);
        all += weight;
        metres += weight * glm::dot(place - point.place, point.out);
        out += weight * point.out;
    }
    return {metres / all, glm::normalize(out)};
}

void SkinSurface::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_mesh = figure.GetInChildren<SkinnedMesh>();
    if (!m_mesh || !m_mesh->skin || !m_mesh->mesh) return;
    for (size_t joint = 0; joint < m_mesh->bones.size(); ++joint)
        if (m_mesh->bones[joint] && CanBeHeld(m_mesh->bones[joint]->Name())) m_parts.push_back({.joint = joint});
    const std::vector<MeshVertex>& vertices = m_mesh->mesh->Vertices();
    for (uint32_t i = 0; i < vertices.size(); ++i) {
        const auto& weights = vertices[i].weights;
        const size_t joint =
            vertices[i].joints[static_cast<size_t>(std::ranges::max_element(weights) - weights.begin())];
        const auto part = std::ranges::find(m_parts, joint, &Part::joint);
        if (part != m_parts.end()) part->vertices.push_back(i);
    }
    for (Part& part : m_parts) {
        const auto place = [&](uint32_t vertex) {
            return Vec3(m_mesh->skin->meshToJoint[part.joint] * Vec4(vertices[vertex].position, 1.0f));
        };
        for (const uint32_t vertex : part.vertices) part.middle += place(vertex);
        part.middle /= static_cast<float>(std::max<size_t>(part.vertices.size(), 1));
        for (const uint32_t vertex : part.vertices)
            part.radius = std::max(part.radius, glm::distance(part.middle, place(vertex)));
    }
}

SkinPatch SkinSurface::Around(Vec3 place) const
{
    constexpr float farthest = 0.16f; // metres
    std::vector<SkinPatch::Point> points;
    if (!m_mesh) return SkinPatch(points);
    std::vector<Mat4> toWorld(m_mesh->bones.size());
    std::vector<bool> areKnown(m_mesh->bones.size());
    const Flex::Amounts flexed = m_mesh->FlexNow();
    const std::vector<Flex>& flexes = m_mesh->mesh->Flexes();
    for (const Part& part : m_parts) {
        const SceneObject* joint = m_mesh->bones[part.joint].Get();
        if (!joint || glm::distance(joint->ToWorld(part.middle), place) > part.radius + farthest) continue;
        for (const uint32_t i : part.vertices) {
            MeshVertex vertex = m_mesh->mesh->Vertices()[i];
            if (!flexes.empty()) flexes[i].Apply(flexed, vertex.position, vertex.normal);
            SkinPatch::Point point{Vec3(0.0f), Vec3(0.0f)};
            for (size_t k = 0; k < vertex.joints.size(); ++k) {
                if (vertex.weights[k] == 0) continue;
                const size_t bone = vertex.joints[k];
                if (!areKnown[bone]) toWorld[bone] = m_mesh->ToWorld(bone);
                areKnown[bone] = true;
                const float share = static_cast<float>(vertex.weights[k]) / 255.0f;
                point.place += Vec3(toWorld[bone] * Vec4(vertex.position, 1.0f)) * share;
                point.out += Vec3(toWorld[bone] * Vec4(vertex.normal, 0.0f)) * share;
            }
            if (glm::distance(point.place, place) > farthest) continue;
            point.out = glm::normalize(point.out);
            points.push_back(point);
        }
    }
    return SkinPatch(std::move(points));
}
