#include "fight/presentation/DrawnFall.h"

#include "engine/base/Contains.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"

#include <glm/gtc/matrix_access.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>
#include <utility>

void DrawnFall::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_hips = figure.FindDeep("Hips");
    m_chest = figure.FindDeep("Chest");
    m_mesh = figure.GetInChildren<SkinnedMesh>();
    if (!m_mesh || !m_mesh->mesh || !m_mesh->skin || !m_hips || !m_chest) return;
    // The bone of the belly isn't among these, since the mat flattens bellies.
    constexpr std::array<std::string_view, 5> trunk{"Hips", "Spine", "Chest", "ShoulderL", "ShoulderR"};
    constexpr int nearlyAll = 200; // the share of a point that these bones must move together; 255 is all of it
    std::vector<bool> areInTrunk;
    for (const Ref<SceneObject>& bone : m_mesh->bones) areInTrunk.push_back(bone && Contains(trunk, bone->Name()));
    const std::vector<MeshVertex>& vertices = m_mesh->mesh->Vertices();
    for (uint32_t i = 0; i < vertices.size(); ++i) {
        int share = 0;
        for (size_t k = 0; k < vertices[i].joints.size(); ++k)
            if (areInTrunk[vertices[i].joints[k]]) share += vertices[i].weights[k];
        if (share > nearlyAll) m_trunk.push_back(i);
    }
}

float DrawnFall::LowestSkin() const
{
    std::array<Vec4, Skin::mostJoints> rows{}; // for each bone, the row of its matrix that yields a point's height
    for (size_t i = 0; i < m_mesh->bones.size(); ++i)
        if (const SceneObject* bone = m_mesh->bones[i].Get())
            rows[i] = glm::row(bone->LocalToWorld() * m_mesh->skin->meshToJoint[i], 1);
    float lowest = m_hips->Position().y;
    for (const uint32_t i : m_trunk) {
        const MeshVertex& vertex = m_mesh->mesh->Vertices()[i];
        Vec4 row(0.0f);
        for (size_t k = 0; k < vertex.joints.size(); ++k)
            row += rows[vertex.joints[k]] * (static_cast<float>(vertex.weights[k]) / 255.0f);
        lowest = std::min(lowest, glm::dot(row, Vec4(vertex.position, 1.0f)));
    }
    return lowest;
}

void DrawnFall::Bend(const PlayedClip& own, const SceneObject& opponent, float seconds)
{
    m_hasLanded = false;
    if (!m_mesh || m_trunk.empty() || seconds <= 0.0f) return;
    const float lowest = LowestSkin(), toMat = WayToMat(own, lowest) * (1.0f - own.CarriedShare());
    if (toMat != 0.0f) LeanBy(*m_figure, Vec3(0.0f, toMat, 0.0f));
    const float height = m_hips->Position().y, sunk = std::exchange(m_height, height) - height;
    const bool isNew = std::exchange(m_clip, &own.clip) != &own.clip; // the clip may begin in another place
    const float before = std::exchange(m_clipPlace, own.place);
    // the fall stands still and is slow together with the clip
    if (!isNew && own.place < 1.0f) seconds = std::max(own.place - before, 0.0f) * own.clip.Length();
    constexpr float newest = 0.5f;
    if (isNew)
        m_sinking = 0.0f;
    else if (seconds > 0.0f)
        m_sinking = std::lerp(m_sinking, sunk / seconds, newest);
    constexpr float lying = 0.02f; // metres above the mat up to which the trunk lies on it
    const bool wasUp = std::exchange(m_isUp, lowest + toMat > lying);
    m_hasLanded = wasUp && !m_isUp && m_sinking > slowest;
    if (m_hasLanded) m_rising = IsUnder(*m_figure, opponent) ? 0.0f : SpeedOfBounce(own.heft);
    Bounce(seconds);
    if (m_bounce > 0.0f) m_hips->SetPosition(m_hips->Position() + Vec3(0.0f, m_bounce, 0.0f));
}

bool DrawnFall::IsFalling() const
{
    constexpr float steepest = 0.6f; // how steep the trunk of a falling body is, from 0 to 1; others only duck
    return m_isUp && m_sinking > slowest && m_chest->Up().y < steepest;
}

float DrawnFall::SpeedOfBounce(float heft) const
{
    constexpr float light = 0.75f, heavy = 0.05f; // the part of their speed with which bodies rise again from the mat
    constexpr float fastest = 2.6f;               // metres a second; harder falls don't bounce higher than this one
    return std::min(m_sinking, fastest) * std::lerp(light, heavy, heft);
}

void DrawnFall::Bounce(float seconds)
{
    constexpr float gravity = 9.81f, second = 0.35f, least = 0.3f;
    m_rising -= gravity * seconds;
    m_bounce += m_rising * seconds;
    if (m_bounce > 0.0f) return;
    m_bounce = 0.0f;
    m_rising = m_rising < -least ? -m_rising * second : 0.0f;
}

float DrawnFall::WayToMat(const PlayedClip& own, float lowest) const
{
    if (lowest < 0.0f) return -lowest;
    // An attacker may lie on the opponent instead of the mat.
    if (own.IsAttacker()) return 0.0f;
    // metres from which on the skin is drawn down to the mat, and from which on it touches the mat
    constexpr float highest = 0.35f, near = 0.08f;
    // how steep the trunk is, from 0 to 1, if it sits instead of lying, and if it lies
    constexpr float sitting = 0.6f, lying = 0.4f;
    const float lies = 1.0f - glm::smoothstep(lying, sitting, std::abs(m_chest->Up().y));
    return -lowest * lies * (1.0f - glm::smoothstep(near, highest, lowest));
}
