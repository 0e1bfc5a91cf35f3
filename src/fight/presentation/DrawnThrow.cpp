#include "fight/presentation/DrawnThrow.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr Vec3 crown{0.0f, 0.2f, 0.0f}; // the top of the head, relative to the head's joint

/// How firmly the limb is held in place: because its own hand grips something, or because the opponent grips the limb.
float HoldOn(const Limb& limb, const PlayedClip& own, const PlayedClip& opponent)
{
    return std::max(FirmnessOf(limb.end->Name(), own), FirmnessOn(limb, own, opponent));
}

/// Whether a level body is held up like a bar, from 0 to 1: the clip then has the leg straight, and it doesn't hang.
float Tension(const Limb& leg, float lying)
{
    constexpr float bent = 0.975f, straight = 0.99f; // parts of the leg's length
    const float reach = glm::distance(leg.upper->Position(), leg.end->Position()) / leg.Length();
    constexpr float steep = 0.2f, level = 0.6f; // how level the trunk is
    return glm::smoothstep(steep, level, lying) * glm::smoothstep(bent, straight, reach);
}

/// How far the trunk faces the mat, from 0 to 1. Who falls on the belly reaches for the mat: arms that trailed behind
/// would bend backwards.
float FacingDown(const SceneObject& chest)
{
    constexpr float steep = 0.6f;
    return glm::smoothstep(0.0f, steep, -chest.Forward().y);
}

/// Seconds since something has last hurt the fighter in this clip.
float SinceHit(const PlayedClip& own)
{
    const float now = own.place * own.clip.Length();
    float last = -now;
    for (const ClipEvent& event : own.Impacts())
        if (event.function == "OnHit" && event.time <= now) last = event.time;
    return now - last;
}

}

void DrawnThrow::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_fall.BelongTo(figure);
    m_hips = figure.FindDeep("Hips");
    m_chest = figure.FindDeep("Chest");
    using enum Loose::Kind;
    for (const auto& [end, kind] : {std::pair{"HandL", Arm}, {"HandR", Arm}, {"FootL", Leg}, {"FootR", Leg}})
        if (const Limb limb(figure, end); limb) m_loose.push_back({.kind = kind, .limb = limb});
    Limb neck;
    neck.upper = neck.lower = figure.FindDeep("Neck");
    neck.end = figure.FindDeep("Head");
    if (neck) m_loose.push_back({.kind = Neck, .limb = neck});
}

void DrawnThrow::ComeDownWith(const DrawnThrow& victim, const PlayedClip& own) const
{
    if (!m_hips || !own.IsAttacker() || own.clip.touches->contacts.empty()) return;
    m_hips->SetPosition(m_hips->Position() + victim.m_way * (1.0f - own.clip.OwnSizeAt(own.place)));
}

void DrawnThrow::Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds)
{
    if (!m_hips || !m_chest) return;
    const float carried = own.CarriedShare();
    const Vec3 before = m_hips->Position();
    Follow(carried, own.IsVictim() && m_fall.IsFalling(), seconds);
    Drop(1.0f - carried);
    Sink(own.heft, seconds);
    m_fall.Bend(own, opponent.figure, seconds);
    m_way = m_hips->Position() - before;
    m_lifted = m_part == Part::Carried ? m_lifted + seconds : 0.0f;
    m_struggling = std::min(m_lifted, SinceHit(own));
    if (m_part == Part::Apart && m_limp <= 0.0f) {
        for (Loose& loose : m_loose) {
            loose.isMoving = false;
            loose.free = 0.0f;
        }
        return;
    }
    const float lying = 1.0f - std::abs(m_chest->Up().y);
    for (Loose& loose : m_loose) {
        const Vec3 still = loose.Still();
        const float hanging = carried * carried * lying;
        const Vec3 moved = Kick(loose) * carried + Slap(loose, still);
        loose.Swing(glm::mix(still, Hanging(loose, still, opponent.figure), hanging) + moved, seconds);
        constexpr float secondsToSeize = 0.15f;
        const float tension = loose.kind == Loose::Kind::Leg ? Tension(loose.limb, lying) * carried : 0.0f;
        const float braced = loose.kind == Loose::Kind::Arm && m_part != Part::Carried ? FacingDown(*m_chest) : 0.0f;
        const float free = m_limp * (1.0f - std::max({HoldOn(loose.limb, own, opponent), tension, braced}));
        loose.free = Towards(loose.free, free, seconds / secondsToSeize);
        if (loose.free > 0.0f) loose.MoveTo(glm::mix(still, loose.place, loose.free));
    }
}

void DrawnThrow::Follow(float carried, bool isFalling, float seconds)
{
    constexpr float lyingSeconds = 0.25f, tenseSeconds = 0.4f, limpSeconds = 0.25f;
    if (m_part != Part::Falling) m_height = m_hips->Position().y;
    if (carried >= 1.0f) {
        m_part = Part::Carried;
    } else if (carried > 0.0f && m_part == Part::Carried) {
        m_part = Part::Falling;
    } else if (m_fall.HasLanded() || (carried <= 0.0f && m_part == Part::Falling && !isFalling)) {
        m_part = Part::Landed;
        m_since = 0.0f;
    } else if (isFalling) {
        m_part = Part::Falling;
    } else if (carried <= 0.0f && m_part == Part::Carried) {
        m_part = Part::Apart; // the throw has been broken off
    }
    if (m_part == Part::Landed && (m_since += seconds) > lyingSeconds) m_part = Part::Apart;
    // A fighter who is struck down has tense limbs, which keep the pose that belongs to the blow.
    constexpr float tense = 0.3f;
    if (m_part == Part::Carried) m_loosest = 1.0f;
    if (m_part == Part::Apart) m_loosest = tense;
    m_limp = m_part == Part::Apart ? Towards(m_limp, 0.0f, seconds / tenseSeconds)
                                   : Towards(m_limp, m_loosest, seconds / limpSeconds);
}

/// Lets a body that its carrier has thrown fall faster and faster. `fallen` is the part of the fall that is over, from
/// 0 to 1.
void DrawnThrow::Drop(float fallen) const
{
    constexpr float lying = 0.15f; // height in metres of a lying fighter's hips
    if (m_part != Part::Falling || fallen >= 1.0f) return;
    // The hips never sink below those of the clip: in some clips, the fighter lands on the head, with the hips high
    // above.
    Vec3 place = m_hips->Position();
    place.y = std::max(place.y, std::lerp(m_height, lying, fallen * fallen));
    m_hips->SetPosition(place);
}

/// Lets a heavy fighter who is struck down drop with the feet on the mat, while a light one flies.
void DrawnThrow::Sink(float heft, float seconds)
{
    // part of the height that the hips of heavy bodies lose; metres from the mat to the ankles; seconds until they are
    // there
    constexpr float hips = 0.5f, ankles = 0.12f, secondsToSink = 0.2f;
    const bool isStruckDown = m_part == Part::Falling && m_loosest < 1.0f;
    m_sunk = Towards(m_sunk, isStruckDown ? 1.0f : 0.0f, seconds / secondsToSink);
    const float share = heft * m_sunk;
    if (share <= 0.0f) return;
    const float lying = 1.0f - std::abs(m_chest->Up().y);
    m_hips->SetPosition(m_hips->Position() * Vec3(1.0f, 1.0f - hips * lying * share, 1.0f));
    for (const Loose& loose : m_loose)
        if (loose.kind == Loose::Kind::Leg) {
            const Vec3 foot = loose.Still();
            loose.limb.Reach({foot.x, std::lerp(foot.y, std::min(foot.y, ankles), share), foot.z});
        }
}

Vec3 DrawnThrow::Hanging(const Loose& loose, Vec3 still, const SceneObject& carrier) const
{
    const Vec3 root = loose.limb.upper->Position(), down(0.0f, -1.0f, 0.0f);
    if (loose.kind != Loose::Kind::Arm) {
        constexpr float sagging = 0.5f; // how far a limb sags, as a part of its length
        return still + down * (sagging * glm::distance(root, still));
    }
    // metres from the shoulder to the hand of an arm that hangs down: to the side, downwards, and away from the
    // carrier, in whose trunk it would be otherwise
    constexpr float aside = 0.3f, below = 0.45f, ahead = 0.2f;
    const Vec3 away = (m_chest->Position() - carrier.FindDeep("Chest")->Position()) * Vec3(1.0f, 0.0f, 1.0f);
    const Vec3 right = m_chest->Right(), out = glm::dot(root - m_chest->Position(), right) < 0.0f ? -right : right;
    // If the body is carried on its side, the upper arm can't hang, and lies along the flank.
    constexpr float level = 0.3f, upright = 0.8f, onFlank = 0.1f; // onFlank: metres from the shoulder to the hand
    const Vec3 flank = root + out * onFlank - m_chest->Up() * below;
    constexpr float apart = 0.25f; // metres between the two chests from which on the arm hangs clear of the carrier
    const Vec3 clear = away / std::max(glm::length(away), apart) * ahead;
    return glm::mix(root + out * aside + down * below + clear, flank, glm::smoothstep(level, upright, out.y));
}

Vec3 DrawnThrow::Kick(const Loose& loose) const
{
    if (loose.kind == Loose::Kind::Neck || m_part != Part::Carried) return Vec3(0.0f);
    // metres that feet and hands kick at first, and the share of it that is left once the fighter has tired; seconds
    // until then, and from one kick to the next
    constexpr float feet = 0.35f, hands = 0.22f, tired = 0.4f, untilTired = 2.0f, period = 0.6f;
    const bool isLeft = loose.limb.end->Name().ends_with('L'), isLeg = loose.kind == Loose::Kind::Leg;
    const float phase = 2.0f * Pi * m_lifted / period + (isLeft == isLeg ? 0.0f : Pi); // hands go against the feet
    const float force = std::lerp(1.0f, tired, std::min(m_struggling / untilTired, 1.0f)) * (isLeg ? feet : hands);
    const Vec3 ahead = m_hips->Forward(), drawnUp = loose.limb.upper->Position() - loose.limb.end->Position();
    return (ahead * std::sin(phase) + glm::normalize(drawnUp) * (0.5f + 0.5f * std::cos(phase))) * force;
}

Vec3 DrawnThrow::Slap(const Loose& loose, Vec3 still) const
{
    constexpr float lying = 0.35f, onMat = 0.08f; // metres above the mat: the hips at most, and then hands and feet
    constexpr float secondsToFall = 0.1f;
    if (loose.kind == Loose::Kind::Neck || m_part != Part::Landed || m_hips->Position().y > lying) return Vec3(0.0f);
    return {0.0f, std::min(onMat - still.y, 0.0f) * glm::smoothstep(0.0f, secondsToFall, m_since), 0.0f};
}

Vec3 DrawnThrow::Loose::Still() const { return kind == Kind::Neck ? limb.end->ToWorld(crown) : limb.end->Position(); }

void DrawnThrow::Loose::Swing(Vec3 still, float seconds)
{
    // how often a limb swings in a second; how soon it stops, where 1 allows no swing at all
    constexpr float swings = 1.7f, damping = 0.35f;
    // metres: how far a limb swings away from its place at most; and a distance that is too great for a fall, so that
    // the limb must have been moved to another place and starts to swing anew
    constexpr float farthest = 0.6f, leap = 1.5f;
    constexpr float lowest = 0.08f, bounce = 0.3f;
    if (!std::exchange(isMoving, true) || glm::distance(place, still) > leap) {
        place = still;
        speed = Vec3(0.0f);
    }
    place = SwingTo(Towards(still, place, farthest), still, speed, swings, damping, seconds);
    if (place.y < lowest && speed.y < 0.0f) {
        place.y = lowest;
        speed.y *= -bounce;
    }
}

void DrawnThrow::Loose::MoveTo(Vec3 wanted) const
{
    constexpr float neckGives = 0.15f; // metres that the head's top can move
    if (kind == Kind::Neck)
        PointTo(*limb.upper, Still(), Towards(Still(), wanted, neckGives));
    else
        limb.Reach(wanted);
}
