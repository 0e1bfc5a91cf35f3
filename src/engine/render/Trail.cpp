#include "engine/render/Trail.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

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
    // The first point goes with the object; the next one is set once it is far enough from the last.
    if (points.size() < 2 || glm::distance(points[1], here) > shortestStep) {
        points.insert(points.begin(), here);
        m_ages.insert(m_ages.begin(), 0.0f);
    } else {
        points.front() = here;
        m_ages.front() = 0.0f;
    }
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
