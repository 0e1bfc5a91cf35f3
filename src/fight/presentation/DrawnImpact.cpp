#include "fight/presentation/DrawnImpact.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>

void DrawnImpact::Driven::Take(Vec3 away, const Ruling& blow, float heft)
{
    // metres by which every blow drives a fighter back, metres for each unit of force, and metres after several blows
    constexpr float least = 0.15f, back = 0.06f, farthest = 0.35f;
    constexpr float light = 0.18f, heavy = 0.28f; // seconds in which the lightest and the heaviest fighters get back
    from = place;
    to = Towards(Vec3(0.0f), place + away * (least + blow.force * back), farthest);
    there = std::lerp(light, heavy, heft);
    passed = -blow.pause;
    share = 1.0f;
}

void DrawnImpact::Driven::Draw(const SceneObject& figure, bool isOver, float seconds)
{
    // The course in seconds: the body begins to return, and is where the fight has it; and how soon it returns if it
    // has to.
    constexpr float leaving = 0.55f, over = 1.3f, atLeast = 0.15f;
    passed += seconds;
    if (isOver) share = std::max(share - seconds / atLeast, 0.0f);
    place = glm::mix(from, to, glm::smoothstep(0.0f, there, passed)) *
            ((1.0f - glm::smoothstep(leaving, over, passed)) * share);
    if (SceneObject* hips = place == Vec3(0.0f) ? nullptr : figure.FindDeep("Hips"))
        hips->SetPosition(hips->Position() + place);
}

void DrawnImpact::Draw(const PlayedPair& fighters, const std::array<Ruling, 2>& rulings, float seconds)
{
    constexpr float heldSeconds = 0.05f, slideSeconds = 0.3f;
    constexpr float farthest = 0.7f; // metres by which a body is held back at most
    const std::array hips{fighters[0].figure.FindDeep("Hips"), fighters[1].figure.FindDeep("Hips")};
    if (!hips[0] || !hips[1]) return;
    const bool isHeld = fighters[0].clip.touches || fighters[1].clip.touches;
    const bool isStopped =
        std::ranges::any_of(rulings, [](const Ruling& ruling) { return ruling.isLanding && ruling.isBlocked; });
    if (isStopped) m_met = m_drawn;
    m_passed = isStopped ? 0.0f : m_passed + seconds;
    const float share = 1.0f - glm::smoothstep(heldSeconds, heldSeconds + slideSeconds, m_passed);
    const Vec3 apart = Towards(Vec3(0.0f), (m_met[1] - m_met[0]) * Vec3(1.0f, 0.0f, 1.0f), 1.0f);
    for (size_t i = 0; i < hips.size(); ++i) {
        const Vec3 away = i == 0 ? -apart : apart;
        const float gone = std::clamp(glm::dot(hips[i]->Position() - m_met[i], away), 0.0f, farthest);
        if (share > 0.0f) hips[i]->SetPosition(hips[i]->Position() - away * (gone * share));
        const PlayedClip& striker = fighters[1 - i];
        const Ruling& blow = rulings[1 - i];
        if (blow.isLanding && !blow.isBlocked && !isHeld)
            m_driven[i].Take(striker.figure.Forward(), blow, fighters[i].heft);
        m_driven[i].Draw(fighters[i].figure, isHeld, seconds);
        m_drawn[i] = hips[i]->Position();
    }
}
