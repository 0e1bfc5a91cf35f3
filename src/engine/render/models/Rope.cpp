/*
 * Draws a rope as a tube around the straight line from start to end plus four standing waves,
 * which are zero at both ends. Push adds to the waves' velocities, Hold sets their offsets, and
 * OnFrame lets them swing and fade. AddTo builds the mesh once, and has Shape rewrite it only
 * while m_isMoving is set or an end has moved, so code that changes the waves must set that flag.
 */
#include "engine/render/models/Rope.h"

#include "engine/base/Fields.h"
#include "engine/render/models/Mesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

static constexpr int segments = 14;
static constexpr int sides = 6;

void Rope::Describe(Fields& f)
{
    MeshRenderer::Describe(f);
    MEMBERS(f, start, end, radius);
    SKIPPED(f, m_waves, m_isHeld, m_isMoving, m_drawnStart, m_drawnEnd);
}

float Rope::PartAt(Vec3 localPoint) const
{
    Vec3 along = end - start;
    // Stays away from the ends, where Hold would divide by zero. The lower limit on the squared
    // length does the same for a rope without length.
    return std::clamp(glm::dot(localPoint - start, along) / std::max(glm::dot(along, along), 1e-6f), 0.05f, 0.95f);
}

Vec3 Rope::PointAt(float part) const
{
    Vec3 point = glm::mix(start, end, part);
    for (size_t i = 0; i < m_waves.size(); ++i)
        point += m_waves[i].offset * std::sin(Pi * static_cast<float>(i + 1) * part);
    return point;
}

void Rope::Push(Vec3 worldPoint, Vec3 velocity)
{
    float part = PartAt(Object().ToLocal(worldPoint));
    Vec3 local = glm::inverse(Object().Rotation()) * velocity;
    for (size_t i = 0; i < m_waves.size(); ++i) {
        auto number = static_cast<float>(i + 1);
        // Higher waves get less. A push at the middle, part 0.5, gives the four waves 1, 0, -1/3
        // and 0 of the velocity.
        m_waves[i].velocity += local * (std::sin(Pi * number * part) / number);
    }
    m_isMoving = true;
}

void Rope::Hold(Vec3 worldPoint)
{
    // Pulls the rope to the point, so that it runs straight from there to both ends. The rope's shape is a sum of
    // waves, so the size of each wave is calculated from the point.
    Vec3 local = Object().ToLocal(worldPoint);
    float part = PartAt(local);
    Vec3 offset = local - glm::mix(start, end, part);
    for (size_t i = 0; i < m_waves.size(); ++i) {
        float number = Pi * static_cast<float>(i + 1);
        // The Fourier series of a triangle with its tip at part, cut after four waves. For 0.5 the
        // factors are about 0.81, 0, -0.09 and 0.
        m_waves[i].offset = offset * (2.0f * std::sin(number * part) / (number * number * part * (1.0f - part)));
        m_waves[i].velocity = Vec3(0.0f);
    }
    m_isHeld = m_isMoving = true;
}

void Rope::OnFrame()
{
    constexpr float swingsPerSecond = 3.2f, dampingPerSecond = 3.0f, stillMetres = 2e-4f;
    // A hold lasts for one frame; without another call, the rope swings freely from the next.
    if (std::exchange(m_isHeld, false) || !m_isMoving) return;
    float most = 0.0f;
    for (size_t i = 0; i < m_waves.size(); ++i) {
        // Each wave swings and fades by an exact formula, so the length of the frame doesn't matter.
        Wave& wave = m_waves[i];
        float number = static_cast<float>(i + 1), turns = 2.0f * Pi * swingsPerSecond * number;
        float angle = turns * Time::Delta(), left = std::exp(-dampingPerSecond * number * Time::Delta());
        // Divided by turns, the velocity has the same unit as the offset, so that a step only
        // rotates the pair by the angle and shrinks it.
        Vec3 offset = wave.offset, speed = wave.velocity / turns;
        wave.offset = (offset * std::cos(angle) + speed * std::sin(angle)) * left;
        wave.velocity = (speed * std::cos(angle) - offset * std::sin(angle)) * (turns * left);
        most = std::max({most, glm::length(wave.offset), glm::length(wave.velocity) / turns});
    }
    if (most > stillMetres) return;
    // The flag m_isMoving stays set, so that Shape draws the straight rope once more and then
    // clears it.
    m_waves = {};
}

void Rope::Shape()
{
    bool isStill = std::all_of(m_waves.begin(), m_waves.end(), [](const Wave& wave) {
        return wave.offset == Vec3(0.0f) && wave.velocity == Vec3(0.0f);
    });
    Vec3 ring[sides];
    // The small z part keeps the cross product from vanishing for a vertical rope.
    Vec3 side = glm::normalize(glm::cross(end - start, Vec3(0.0f, 1.0f, 0.01f)));
    Vec3 up = glm::normalize(glm::cross(side, end - start));
    for (int i = 0; i < sides; ++i) {
        float angle = 2.0f * Pi * static_cast<float>(i) / sides;
        ring[i] = side * std::cos(angle) + up * std::sin(angle);
    }
    mesh->Rewrite([&](std::vector<MeshVertex>& vertices) {
        for (size_t i = 0; i < vertices.size(); ++i) {
            Vec3 out = ring[i % sides];
            // Whole division finds the ring: vertex 20 is corner 2 of ring 3, at part 3/14.
            vertices[i].position = PointAt(static_cast<float>(i / sides) / segments) + out * radius;
            vertices[i].normal = out;
        }
    });
    m_isMoving = !isStill;
    m_drawnStart = start;
    m_drawnEnd = end;
}

void Rope::AddTo(SceneView& view)
{
    if (!mesh) {
        std::vector<uint32_t> indices;
        for (uint32_t segment = 0; segment < segments; ++segment)
            for (uint32_t i = 0; i < sides; ++i) {
                uint32_t a = segment * sides + i, b = segment * sides + (i + 1) % sides;
                for (uint32_t index : {a, b, a + sides, b, b + sides, a + sides}) indices.push_back(index);
            }
        mesh = Mesh::Create(std::vector<MeshVertex>((segments + 1) * sides), std::move(indices));
        // The new vertices have no places yet, so Shape must run.
        m_isMoving = true;
    }
    if (m_isMoving || m_drawnStart != start || m_drawnEnd != end) Shape();
    MeshRenderer::AddTo(view);
}
