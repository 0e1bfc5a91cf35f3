#include "fight/presentation/DrawnImpact.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void DrawnImpact::Draw(const std::array<SceneObject*, 2>& figures, bool isStopped, float seconds)
{
    constexpr float heldSeconds = 0.05f, slideSeconds = 0.15f;
    constexpr float farthest = 0.7f; // metres by which a body is held back at most
    const std::array hips{figures[0]->FindDeep("Hips"), figures[1]->FindDeep("Hips")};
    if (!hips[0] || !hips[1]) return;
    if (isStopped) m_met = m_drawn;
    m_passed = isStopped ? 0.0f : m_passed + seconds;
    const float share = 1.0f - glm::smoothstep(heldSeconds, heldSeconds + slideSeconds, m_passed);
    const Vec3 apart = Towards(Vec3(0.0f), (m_met[1] - m_met[0]) * Vec3(1.0f, 0.0f, 1.0f), 1.0f);
    for (size_t i = 0; i < hips.size(); ++i) {
        const Vec3 away = i == 0 ? -apart : apart;
        const float gone = std::clamp(glm::dot(hips[i]->Position() - m_met[i], away), 0.0f, farthest);
        if (share > 0.0f) hips[i]->SetPosition(hips[i]->Position() - away * (gone * share));
        m_drawn[i] = hips[i]->Position();
    }
}
