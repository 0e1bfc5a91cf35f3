#include "fight/effects/Electric.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/render/effects/Line.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

void Electric::OnFrame()
{
    m_timer += Time::Delta();
    if (m_timer <= timerTimeOut) return;
    m_timer = 0.0f;
    DrawBolt();
}

/// Draws the bolt in four pieces. The points between the pieces lie beside the straight line, the farther the longer
/// the bolt is.
void Electric::DrawBolt()
{
    constexpr int parts = 4;
    Line* line = Get<Line>();
    if (!line) return;
    const float most = glm::distance(pointA, pointB) / static_cast<float>((parts + 1) * (parts + 1) * 2);
    line->points.assign(1, pointA);
    for (int i = 1; i < parts; ++i) {
        const Vec3 place = glm::mix(pointA, pointB, static_cast<float>(i) / static_cast<float>(parts));
        line->points.push_back(place + Vec3(Random::Range(-most, most), Random::Range(-most, most), -place.z));
    }
    line->points.push_back(pointB);
}

void Electric::Describe(Fields& f)
{
    MEMBERS(f, pointA, pointB, timerTimeOut);
    SKIPPED(f, m_timer);
}
