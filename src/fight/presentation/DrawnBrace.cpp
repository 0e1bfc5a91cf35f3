#include "fight/presentation/DrawnBrace.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"

#include <algorithm>
#include <cmath>

namespace {

/// How a class of wrestlers expects a blow.
struct BraceManner
{
    float back;  // metres by which the hips go back
    float lean;  // metres by which the shoulders lean back
    float guard; // how far the hands come up, from 0 to 1
};
BraceManner BraceOf(eCharacterColors kind)
{
    using enum eCharacterColors;
    switch (kind) {
    case POWERHOUSE:
        return {.back = 0.15f, .lean = 0.12f, .guard = 0.45f};
    case BRAWLER:
        return {.back = 0.16f, .lean = 0.06f, .guard = 0.75f};
    case HIGHFLYER:
        return {.back = 0.25f, .lean = 0.18f, .guard = 0.6f};
    case TECHNICAL:
        return {.back = 0.22f, .lean = 0.1f, .guard = 0.65f};
    case SHOWMAN:
        return {.back = 0.2f, .lean = 0.24f, .guard = 0.65f};
    default:
        return {.back = 0.2f, .lean = 0.2f, .guard = 0.5f};
    }
}

}

void DrawnBrace::Draw(SceneObject& figure, eCharacterColors kind, float threat, const SceneObject* limb, float seconds)
{
    if (m_body.figure != &figure) {
        *this = {};
        m_body = BodyJoints(figure);
    }
    constexpr float lag = 0.1f; // seconds that the fighter needs to see and to react
    m_share = SmoothDamp(m_share, threat, m_speed, lag, seconds);
    // the body comes back slowly, or it would go towards a blow that drives it away
    constexpr float secondsToReturn = 0.8f;
    m_back = std::max(m_share, m_back - seconds / secondsToReturn);
    if (limb) m_place = limb->Position();
    constexpr float least = 0.01f;
    if (m_back < least || !m_body) return;
    constexpr float sinking = 0.09f; // metres
    const BraceManner manner = BraceOf(kind);
    const Vec3 ahead = figure.Forward();
    LeanBy(figure, -(ahead * manner.back + Vec3(0.0f, sinking, 0.0f)) * m_back);
    BendTrunk(figure, ahead * (-manner.lean * m_back));
    Watch(m_place, m_share);
    constexpr float raising = 0.45f, raised = 0.9f; // the threat at which the hands begin to come up, and are there
    RaiseHands(manner.guard * glm::smoothstep(raising, raised, m_share));
}

void DrawnBrace::RaiseHands(float share) const
{
    // metres from the head to the place between the hands, ahead and down, and from there to each hand
    constexpr float ahead = 0.28f, lower = 0.06f, apart = 0.15f;
    const Vec3 middle = m_body.head->Position() + m_body.figure->Forward() * ahead - Vec3(0.0f, lower, 0.0f);
    for (size_t i = 0; i < m_body.arms.size(); ++i) {
        const Vec3 goal = middle + m_body.figure->Right() * (i == 0 ? -apart : apart);
        m_body.arms[i].Reach(glm::mix(m_body.arms[i].end->Position(), goal, share));
    }
}

std::optional<eFace> DrawnBrace::Face() const
{
    constexpr float afraid = 0.65f;
    return m_share > afraid ? std::optional(eFace::Alarm) : std::nullopt;
}

/// Turns neck and head towards the place.
void DrawnBrace::Watch(Vec3 place, float share) const
{
    constexpr float most = 0.7f, ofNeck = 0.4f; // radians
    const Vec3 to = glm::normalize(place - m_body.head->Position());
    const Vec3 turn = Towards(Vec3(0.0f), glm::cross(m_body.head->Forward(), to), most) * share;
    const float angle = glm::length(turn);
    if (angle < 0.001f) return;
    TurnAbout(*m_body.neck, turn / angle, angle * ofNeck);
    TurnAbout(*m_body.head, turn / angle, angle * (1.0f - ofNeck));
}
