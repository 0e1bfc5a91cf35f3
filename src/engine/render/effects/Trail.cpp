#include "engine/render/effects/Trail.h"

#include "engine/base/Fields.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>

void Trail::Describe(Fields& f)
{
    Line::Describe(f);
    MEMBERS(f, lifeSeconds, shortestStep, isDrawing, speed, m_ages);
}

void Trail::OnLateFrame()
{
    for (float& age : m_ages) age += Time::Delta() * speed;
    while (!m_ages.empty() && m_ages.back() > lifeSeconds) {
        m_ages.pop_back();
        points.pop_back();
    }
    if (!isDrawing) return;
    Vec3 here = Object().Position();
    // The first point moves with the object; a new one is added once it is far enough from the second.
    if (points.size() < 2 || glm::distance(points[1], here) > shortestStep) {
        points.insert(points.begin(), here);
        m_ages.insert(m_ages.begin(), 0.0f);
    } else {
        points.front() = here;
        m_ages.front() = 0.0f;
    }
}

/// The trail fades at low speeds, since it would hang in the air as a flat patch.
float Trail::Strength() const
{
    constexpr float fullLength = 5.0f; // a trail of this length, in widths, is fully visible
    float length = 0.0f;
    for (size_t i = 1; i < points.size(); ++i) length += glm::distance(points[i - 1], points[i]);
    return std::min(length / (fullLength * std::max(startWidth, 1e-3f)), 1.0f);
}

void Trail::AddTo(SceneView& view)
{
    if (!texture) texture = GlowPicture(); // a glow, so that the trail is soft at its edges and ends
    // the object may have been moved for the picture alone
    if (isDrawing && !points.empty()) points.front() = Object().Position();
    Line::AddTo(view);
}

void Trail::OnDeactivated()
{
    Line::OnDeactivated();
    Clear();
}

void Trail::Clear()
{
    points.clear();
    m_ages.clear();
}
