#include "fight/presentation/DrawnPain.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <array>
#include <cmath>

void DrawnPain::BelongTo(SceneObject& figure)
{
    if (m_body.figure == &figure) return;
    *this = {};
    m_body = BodyJoints(figure);
}

void DrawnPain::Begin(const PlayedClip& own)
{
    if (!m_body || own.IsAttacker()) return;
    m_clip = &own.clip;
    m_since = 0.0f;
    const Camera* camera = Camera::Main();
    const Vec3 view = camera ? camera->Object().Position() - m_body.chest->Position() : Vec3(0.0f);
    m_near = glm::dot(view, m_body.chest->Right()) > 0.0f ? 1 : 0;
}

bool DrawnPain::IsFree(const PlayedClip& opponent) const
{
    constexpr float nearest = 0.5f, steepest = 0.5f; // metres from an opponent who lies on the body; 1 is upright
    const SceneObject* hips = opponent.figure.FindDeep("Hips");
    const bool isLying = std::abs(m_body.chest->Up().y) < steepest;
    return isLying && !IsHolding(opponent) && hips &&
           glm::distance(hips->Position(), m_body.chest->Position()) > nearest;
}

void DrawnPain::Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds)
{
    if (!m_body) return;
    // seconds from the landing until the body feels it, until the pain shows completely, and until it is hidden again
    constexpr float numb = 0.15f, secondsToCome = 0.35f, secondsToLeave = 0.25f;
    m_since += seconds;
    // In the next clip, the fighter gets up, or the opponent comes for a pin.
    if (&own.clip != m_clip && !own.clip.touches) m_clip = nullptr;
    const bool isInPain = m_clip && m_since > numb && IsFree(opponent);
    m_share = Towards(m_share, isInPain ? 1.0f : 0.0f, seconds / (isInPain ? secondsToCome : secondsToLeave));
    if (m_share <= 0.0f) return;
    constexpr float easing = 1.0f, eased = 2.2f, least = 0.5f; // the pain eases between these seconds, down to `least`
    const float pain = 1.0f - (1.0f - least) * glm::smoothstep(easing, eased, m_since);
    const float share = glm::smoothstep(0.0f, 1.0f, m_share) * pain;
    Writhe(share);
    HoldBack(share);
}

/// Arches and turns the trunk, rolls the head, and pushes the heels against the mat.
void DrawnPain::Writhe(float share) const
{
    const auto wave = [&](float period) { return std::sin(m_since / period * 2.0f * Pi); };
    const std::array feet{m_body.legs[0].end->Position(), m_body.legs[1].end->Position()};
    const Limb& farArm = m_body.arms[1 - m_near];
    const Vec3 farHand = farArm.end->Position();
    // radians: the back arches, heaves with each breath, and turns away from the viewer; the head rolls
    constexpr float arch = 0.3f, heaving = 0.12f, turn = 0.6f, rocking = 0.2f, rolling = 0.35f;
    const float side = m_near == 0 ? 1.0f : -1.0f;
    const Vec3 right = m_body.hips->Right(), along = m_body.chest->Up();
    const float bent = share * (arch + heaving * wave(0.9f)), turned = side * share * (turn + rocking * wave(1.7f));
    TurnAbout(*m_body.hips, along, 0.6f * turned);
    TurnAbout(*m_body.hips, right, bent);
    TurnAbout(*m_body.chest, along, 0.4f * turned);
    TurnAbout(*m_body.chest, right, -2.0f * bent);
    TurnAbout(*m_body.neck, m_body.neck->Up(), share * rolling * wave(1.3f));
    farArm.Reach(farHand);
    constexpr float drawnUp = 0.35f, pushing = 0.2f; // parts of the way from the foot to the hip
    for (size_t i = 0; i < feet.size(); ++i) {
        const Limb& leg = m_body.legs[i];
        const float up = i == m_near ? drawnUp + pushing * wave(0.9f) : -pushing * wave(0.9f);
        const Vec3 way = (leg.upper->Position() - feet[i]) * Vec3(1.0f, 0.0f, 1.0f);
        leg.Reach(feet[i] + way * (std::max(up, 0.0f) * share));
    }
}

/// Brings the hand on the viewer's side to the back.
void DrawnPain::HoldBack(float share) const
{
    const Limb& arm = m_body.arms[m_near];
    const char* side = m_near == 0 ? "Hips.left" : "Hips.right";
    const Vec3 back = SkinSpots::PlaceOn(*m_body.figure, "Hips.back"), flank = SkinSpots::PlaceOn(*m_body.figure, side);
    constexpr float round = 0.4f, palm = 0.05f; // part of the way round to the back; metres from the wrist to the skin
    const Vec3 held = glm::mix(flank, back, round);
    const Vec3 middle = (back + SkinSpots::PlaceOn(*m_body.figure, "Hips.front")) * 0.5f;
    const Vec3 out = glm::normalize(held - middle);
    arm.Reach(glm::mix(arm.end->Position(), held + out * palm, share));
    const Vec3 wrist = arm.end->Position(), facing = arm.end->Rotation() * HandAxes(*arm.end).palm;
    PointTo(*arm.end, wrist + facing, wrist + glm::mix(facing, -out, share));
}
