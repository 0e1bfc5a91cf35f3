#include "fight/presentation/DrawnBreath.h"

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

void DrawnBreath::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_spine = figure.FindDeep("Spine");
    m_chest = figure.FindDeep("Chest");
}

void DrawnBreath::Draw(SceneObject& figure, float depth, float seconds)
{
    BelongTo(figure);
    constexpr float secondsToCome = 0.5f, secondsToLeave = 0.15f;
    m_depth = m_depth < depth ? std::min(m_depth + seconds / secondsToCome, depth)
                              : std::max(m_depth - seconds / secondsToLeave, depth);
    m_seconds = m_depth > 0.0f ? m_seconds + seconds : 0.0f;
    if (m_depth <= 0.0f || !m_spine || !m_chest) return;
    // seconds of one breath, which is fast after an effort, and of one turn of the spine to both sides
    constexpr float breathSeconds = 1.3f, turnSeconds = 3.4f;
    // radians: how far the chest rises, the spine turns, and a tired fighter bends forwards
    constexpr float heaving = 0.08f, turning = 0.08f, slump = 0.12f;
    const auto wave = [&](float period) { return std::sin(m_seconds / period * 2.0f * Pi); };
    const auto turn = [&](SceneObject& joint, Vec3 axis, float angle) {
        joint.SetLocalRotation(joint.LocalRotation() * glm::angleAxis(angle, axis));
    };
    turn(*m_chest, Vec3(1.0f, 0.0f, 0.0f), -heaving * m_depth * (1.0f + wave(breathSeconds)) * 0.5f);
    turn(*m_spine, Vec3(0.0f, 1.0f, 0.0f), turning * std::min(m_depth, calm) * wave(turnSeconds));
    turn(*m_spine, Vec3(1.0f, 0.0f, 0.0f), slump * std::max(m_depth - calm, 0.0f));
}
