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

float DrawnFall::LowestSkinOfTrunk() const
{
    std::array<Vec4, Skin::mostJoints> rows{}; // for each bone, the row of its matrix that yields a point's height
    for (size_t i = 0; i < m_mesh->bones.size(); ++i) rows[i] = glm::row(m_mesh->ToWorld(i), 1);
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
    const float carried = own.CarriedShare(), lowest = LowestSkinOfTrunk();
    const float toMat = WayToMat(own, lowest) * (1.0f - carried);
    if (toMat != 0.0f) LeanBy(*m_figure, Vec3(0.0f, toMat, 0.0f));
    const float before = m_sinking, clipSeconds = Follow(own, seconds);
    // An impact may hold the clip up shortly before the body is on the mat. The body doesn't wait there in the air.
    constexpr float nearMat = 0.55f, flat = 0.6f; // metres; how steep the trunk is at most, from 0 to 1
    const float above = std::max(lowest + toMat, 0.0f);
    if (!own.IsAttacker() && IsFalling() && above < nearMat && m_chest->Up().y > -flat)
        m_ahead += m_sinking * std::max(seconds - clipSeconds, 0.0f) * (1.0f - carried);
    m_ahead = std::min(m_ahead, above);
    constexpr float lying = 0.02f; // metres above the mat up to which the trunk lies on it
    const bool wasUp = std::exchange(m_isUp, above - m_ahead > lying);
    const float speed = std::max(before, m_sinking); // in the frame of the landing, the mat already slows the body
    m_hasLanded = wasUp && !m_isUp && speed > slowest;
    if (m_hasLanded) m_rising = IsUnder(*m_figure, opponent) ? 0.0f : SpeedOfBounce(speed, own.heft);
    Bounce(clipSeconds);
    if (m_bounce != m_ahead) m_hips->SetPosition(m_hips->Position() + Vec3(0.0f, m_bounce - m_ahead, 0.0f));
}

float DrawnFall::Follow(const PlayedClip& own, float seconds)
{
    const float height = m_hips->Position().y, sunk = std::exchange(m_height, height) - height;
    const bool isNew = std::exchange(m_clip, &own.clip) != &own.clip; // the clip may begin in another place
    const float before = std::exchange(m_clipPlace, own.place);
    const float passed = isNew || own.place >= 1.0f ? seconds : std::max(own.place - before, 0.0f) * own.clip.Length();
    constexpr float newest = 0.5f, slowest = 0.25f; // a clip that is slower than this tells nothing about the fall
    if (isNew)
        m_sinking = m_ahead = 0.0f;
    else if (passed > slowest * seconds)
        m_sinking = std::lerp(m_sinking, sunk / passed, newest);
    return passed;
}

bool DrawnFall::IsFalling() const
{
    constexpr float steepest = 0.6f; // how steep the trunk of a falling body is, from 0 to 1; others only duck
    return m_isUp && m_sinking > slowest && m_chest->Up().y < steepest;
}

float DrawnFall::SpeedOfBounce(float sinking, float heft)
{
    constexpr float light = 0.62f, heavy = 0.05f; // the part of their speed with which bodies rise again from the mat
    constexpr float fastest = 2.6f;               // metres a second; harder falls don't bounce higher than this one
    return std::min(sinking, fastest) * std::lerp(light, heavy, heft);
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
    // metres from which on the skin touches the mat, and from which on it is drawn down to there; while the body falls,
    // it begins higher, so that nothing falls much faster than the clip
    constexpr float near = 0.08f, highest = 0.35f, highestOfFall = 0.9f;
    // how steep the trunk is, from 0 to 1, if it sits instead of lying, and if it lies
    constexpr float sitting = 0.6f, lying = 0.4f;
    const float lies = 1.0f - glm::smoothstep(lying, sitting, std::abs(m_chest->Up().y));
    constexpr float up = 0.12f; // how far a fighter who gets up has come when the body leaves the mat
    const float rests = 1.0f - glm::smoothstep(0.0f, up, own.risen);
    const bool falls = m_sinking > slowest;
    return -std::min(lowest, falls ? near : highest) * lies * rests *
           (1.0f - glm::smoothstep(near, falls ? highestOfFall : highest, lowest));
}
