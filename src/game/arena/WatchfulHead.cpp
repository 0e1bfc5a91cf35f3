/*
 * Adds a smoothed turn of neck and head to the pose of the current frame. WantedTurn() gives the
 * target within the limits, and OnFixedStep() moves m_turn towards it and applies it.
 */
#include "game/arena/WatchfulHead.h"

#include "engine/anim/Turns.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

void WatchfulHead::Describe(Fields& f) { MEMBERS(f, watched, widestTurn, m_turn); }

void WatchfulHead::OnFixedStep()
{
    SceneObject* head = Object().FindDeep("Head");
    if (!head || !head->Parent()) return;
    constexpr float followSeconds = 0.25f;
    // Covers about 63% of the remaining way in 0.25 seconds, whatever the length of a step.
    m_turn += (WantedTurn(*head) - m_turn) * (1.0f - std::exp(-Time::Delta() / followSeconds));

    constexpr float neckShare = 0.4f;
    SceneObject& neck = *head->Parent();
    // The head's rotation is read before the neck turns, as the neck carries the head along. So at
    // 50 degrees the neck turns by 20 and the head by 50 in all, not 70.
    Quat facing = Object().Rotation(), headBefore = head->Rotation();
    auto turned = [&](float share) {
        return facing * FromEuler(Vec3(m_turn.x, m_turn.y, 0.0f) * share) * glm::conjugate(facing);
    };
    neck.SetRotation(turned(neckShare) * neck.Rotation());
    head->SetRotation(turned(1.0f) * headBefore);
}

Vec2 WatchfulHead::WantedTurn(const SceneObject& head) const
{
    if (!watched) return Vec2(0.0f);
    const SceneObject* face = watched->FindDeep("Head");
    if (!face) face = watched.Get(); // if the watched object has no head, it is a camera
    // Seen from the figure: a face at equal distances ahead and to the side gives 45 degrees; one
    // straight behind gives 180, which is cut to widestTurn.
    Vec3 way = glm::conjugate(Object().Rotation()) * (face->Position() - head.Position());
    float up = Degrees(std::atan2(-way.y, std::hypot(way.x, way.z)));
    return {std::clamp(up, -25.0f, 25.0f), std::clamp(Degrees(std::atan2(way.x, way.z)), -widestTurn, widestTurn)};
}
