#include "fight/presentation/DrawnDodge.h"

#include "engine/anim/Clip.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

/// How a class of wrestlers leans back.
struct LeanManner
{
    float lean;  // radians by which the trunk leans back in the end
    float back;  // metres by which the hips go back
    float sink;  // metres by which they sink
    float aside; // radians by which the shoulders turn away from the blow
};
LeanManner LeanOf(eCharacterColors kind)
{
    using enum eCharacterColors;
    switch (kind) {
    case POWERHOUSE:
        return {.lean = 0.4f, .back = 0.28f, .sink = 0.05f, .aside = 0.1f};
    case BRAWLER:
        return {.lean = 0.45f, .back = 0.25f, .sink = 0.1f, .aside = 0.45f};
    case HIGHFLYER:
        return {.lean = 0.75f, .back = 0.2f, .sink = 0.08f, .aside = 0.0f};
    case TECHNICAL:
        return {.lean = 0.45f, .back = 0.28f, .sink = 0.12f, .aside = 0.3f};
    case SHOWMAN:
        return {.lean = 0.65f, .back = 0.22f, .sink = 0.02f, .aside = 0.2f};
    default:
        return {.lean = 0.55f, .back = 0.25f, .sink = 0.04f, .aside = 0.35f};
    }
}

}

std::optional<DrawnDodge::Blow> DrawnDodge::BlowAt(const ControlsScript& fighter, const PlayedClip& striker)
{
    const Ptr<MoveInfo>& move = fighter.currentMove;
    if (!move || move->dodgeFramesConfigs.empty() || fighter.m_isOnArenaEdge || striker.clip.touches ||
        striker.clip.blows.empty())
        return std::nullopt;
    const auto& [begin, end] = move->dodgeFramesConfigs.front();
    const auto secondsUntil = [&](int frame) {
        return static_cast<float>(frame - move->currentFrame) / static_cast<float>(move->fps);
    };
    constexpr float late = 0.02f; // seconds by which the fight may count a blow later than the clip shows it
    const float untilBlow = striker.clip.blows.front().time - striker.place * striker.clip.Length();
    if (untilBlow + late < secondsUntil(begin)) return std::nullopt;
    return Blow{untilBlow, untilBlow < secondsUntil(end)};
}

void DrawnDodge::Draw(SceneObject& figure, eCharacterColors kind, std::optional<Blow> blow, float seconds)
{
    if (m_body.figure != &figure) {
        *this = {};
        m_body = BodyJoints(figure);
    }
    constexpr float quickest = 0.07f, slowest = 0.16f; // seconds
    if (!std::exchange(m_isDodging, blow.has_value()) && blow) {
        m_there = std::clamp(blow->seconds, quickest, slowest);
        m_passed = 0.0f;
    }
    m_passed = std::min(m_passed + seconds, over);
    if (m_passed >= over || !m_body) return;
    constexpr float held = 0.2f; // seconds after which the leap has carried the body away
    const float rise = std::sin(std::min(m_passed / m_there, 1.0f) * Pi / 2.0f);
    Lean(kind, rise * (1.0f - glm::smoothstep(held, over, m_passed)));
}

void DrawnDodge::Lean(eCharacterColors kind, float share) const
{
    constexpr Vec3 up{0.0f, 1.0f, 0.0f};
    // parts of the turn that the hips and the chest do; the neck turns the face back to the opponent
    constexpr float ofHips = 0.35f, ofChest = 0.65f, ofNeck = -0.5f;
    const LeanManner manner = LeanOf(kind);
    const Vec3 ahead = m_body.figure->Forward(), right = m_body.figure->Right();
    const std::array feet{m_body.legs[0].end->Position(), m_body.legs[1].end->Position()};
    const Vec3 trunk = m_body.neck->Position() - m_body.hips->Position();
    const float leaning = std::atan2(glm::dot(trunk, ahead), trunk.y), angle = -(leaning + manner.lean) * share;
    TurnAbout(*m_body.hips, right, angle * ofHips);
    TurnAbout(*m_body.chest, right, angle * ofChest);
    TurnAbout(*m_body.chest, up, manner.aside * share);
    TurnAbout(*m_body.neck, right, angle * ofNeck);
    TurnAbout(*m_body.neck, up, -manner.aside * share);
    m_body.hips->SetPosition(m_body.hips->Position() - (ahead * manner.back + up * manner.sink) * share);
    for (size_t i = 0; i < feet.size(); ++i) m_body.legs[i].Reach(feet[i]);
}
