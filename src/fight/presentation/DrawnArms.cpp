#include "fight/presentation/DrawnArms.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/DrawnLock.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace {

constexpr float thickness = 0.03f; // metres from the middle of an arm to its skin

}

void DrawnArms::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    for (const std::string side : {"L", "R"})
        m_arms[side == "R"] = {.limb = Limb(figure, "Hand" + side),
                               .fingers = figure.FindDeep("Fingers" + side),
                               .tips = figure.FindDeep("FingerTips" + side),
                               .thumb = figure.FindDeep("Thumb" + side)};
}

void DrawnArms::Bend(const PlayedClip& own, const Capsules& body, const Capsules& opponent, const SkinSurface& skin,
                     const Lunge& lunge, const DrawnLock& lock, float seconds)
{
    for (size_t i = 0; i < m_arms.size(); ++i) {
        Arm& arm = m_arms[i];
        if (!arm.limb || !arm.fingers || !arm.tips || !arm.thumb) continue;
        const std::string& hand = arm.limb.end->Name();
        const float locked = lock.FirmnessOf(i);
        const float firmness = std::max(FirmnessOf(hand, own), locked) * arm.NearnessTo(opponent);
        arm.PassBy(opponent, !lunge.limbs.contains(hand), seconds);
        const bool isFree = firmness < 1.0f && !lunge.limbs.contains(hand);
        Vec3 way = isFree ? arm.WayOutOf(body, opponent) * (1.0f - firmness) : Vec3(0.0f);
        const SkinPatch held =
            firmness > 0.0f ? skin.Around(arm.Palm() + WayOut(arm.Palm(), 0.0f, opponent)) : SkinPatch({});
        if (!held.IsEmpty()) way += arm.TurnPalmTo(held, firmness, seconds);
        arm.MoveBy(way, seconds);
        arm.swivel.Bend(arm.limb, body, opponent, seconds);
        arm.EaseWrist(locked);
        if (!held.IsEmpty()) arm.Close(held, firmness, seconds);
        if (isFree) arm.LayOnMat(1.0f - firmness);
    }
}

/// The way of a free hand out of both bodies.
Vec3 DrawnArms::Arm::WayOutOf(const Capsules& body, const Capsules& opponent) const
{
    constexpr float palm = 0.03f, fist = 0.04f;
    const Vec3 middle = Palm();
    Vec3 way(0.0f);
    for (const Capsule& part : opponent) {
        const Vec3 out = part.WayTo(middle + way);
        const float length = std::max(glm::length(out), 0.01f), depth = part.radius + fist - length;
        constexpr float share = 0.5f; // the hand gives way by this share of the depth, the opponent's arm by the rest
        if (part.isLimb && depth > 0.0f) way += out * (depth / length * share);
    }
    way += WayOut(limb.end->Position() + way, palm, opponent);
    return way + WayOut(limb.end->Position() + way, palm, body);
}

/// Short arms don't reach round a large body: where the arm would go through a trunk or a limb, the hand passes it.
void DrawnArms::Arm::PassBy(const Capsules& opponent, bool mayPass, float seconds)
{
    Vec3 way(0.0f);
    if (mayPass) {
        const Vec3 wrist = limb.end->Position();
        const std::array turns{limb.upper->Rotation(), limb.lower->Rotation(), limb.end->Rotation()};
        // each step may lead into another part of the body; the hand moves by `farthest` metres at most
        constexpr int steps = 4;
        constexpr float farthest = 0.3f;
        for (int i = 0; i < steps; ++i) {
            const Vec3 step = StepPast(opponent);
            if (step == Vec3(0.0f)) break;
            way = Towards(Vec3(0.0f), way + step, farthest);
            limb.Reach(wrist + way);
        }
        limb.upper->SetRotation(turns[0]);
        limb.lower->SetRotation(turns[1]);
        limb.end->SetRotation(turns[2]);
    }
    passed.Follow(way, seconds);
    if (glm::length(passed.value) > 0.001f) limb.Reach(limb.end->Position() + passed.value);
}

/// The way of the hand after which the forearm isn't in the part of the opponent in which it is deepest.
Vec3 DrawnArms::Arm::StepPast(const Capsules& opponent) const
{
    const float angle = swivel.AngleOutOf(limb, {}, opponent);
    const Vec3 shoulder = limb.upper->Position(), wrist = limb.end->Position();
    const Vec3 elbow =
        shoulder + glm::angleAxis(angle, glm::normalize(wrist - shoulder)) * (limb.lower->Position() - shoulder);
    constexpr float slack = 0.02f; // metres by which the forearm may be inside the opponent before the hand moves
    float deepest = slack;
    Vec3 way(0.0f);
    const Vec3 bone = glm::normalize(wrist - elbow);
    for (const float along : {0.35f, 0.6f, 0.85f})
        for (const Capsule& part : opponent) {
            const Vec3 out = part.WayTo(glm::mix(elbow, wrist, along));
            const float depth = part.radius + thickness - glm::length(out);
            if (depth <= deepest) continue;
            deepest = depth;
            const Vec3 aside = out - bone * glm::dot(out, bone);
            way = aside / std::max(glm::length(aside), 0.02f) * ((depth - slack) / along);
        }
    return way;
}

Vec3 DrawnArms::Arm::Palm() const
{
    const HandAxes axes(*limb.end);
    return limb.end->ToWorld((axes.along * 0.8f + axes.palm * 0.3f) * glm::length(fingers->LocalPosition()));
}

/// How near the palm is to the opponent, from 0 to 1. 0 if this fighter's arm is too short to reach what the hand holds
/// in the clip.
float DrawnArms::Arm::NearnessTo(const Capsules& opponent) const
{
    // metres from the palm to the opponent: up to `near`, the result is 1; from `far` on, 0
    constexpr float near = 0.2f, far = 0.3f;
    float gap = far;
    for (const Capsule& part : opponent) gap = std::min(gap, -part.DepthOf(Palm()));
    return std::clamp((far - gap) / (far - near), 0.0f, 1.0f);
}

/// Turns the palm to the skin. Returns how far, and in which direction, the hand must then move to lie on it.
Vec3 DrawnArms::Arm::TurnPalmTo(const SkinPatch& held, float firmness, float seconds)
{
    const Vec3 palm = Palm(), facing = limb.end->Rotation() * HandAxes(*limb.end).palm;
    const auto [gap, out] = held.To(palm, facing);
    constexpr float most = 0.8f; // radians by which the palm turns at most
    const float angle = std::acos(std::clamp(-glm::dot(facing, out), -1.0f, 1.0f));
    const Vec3 axis = glm::cross(facing, -out) / std::max(glm::length(glm::cross(facing, out)), 0.01f);
    const Vec3 turn = turned.Follow(axis * (std::min(angle, most) * firmness), seconds);
    if (const float size = glm::length(turn); size > 0.001f)
        limb.end->SetRotation(glm::angleAxis(size, turn / size) * limb.end->Rotation());
    // metres between the skin and the middle of a cupped palm; and from which on the skin is out of reach
    constexpr float hollow = 0.007f, far = 0.2f;
    return gap < far ? (palm + out * (hollow - gap) - Palm()) * firmness : Vec3(0.0f);
}

void DrawnArms::Arm::MoveBy(Vec3 way, float seconds)
{
    // metres: the hand moves by `farthest` at most, and not at all by less than `least`
    constexpr float farthest = 0.25f, least = 0.001f;
    way = Towards(Vec3(0.0f), way, farthest);
    if (glm::length(moved.Follow(way, seconds)) > least) limb.Reach(limb.end->Position() + moved.value);
}

/// Turns the hand until the wrist is bent no farther than a wrist can be. The palm stays in its place, and the forearm
/// comes round to it. A hand that holds a standing opponent (`locked` is 1) bends less than one that props up the body.
void DrawnArms::Arm::EaseWrist(float locked) const
{
    constexpr float holding = 1.05f, inwards = 1.2f, back = 1.55f; // radians; `back`: away from the palm
    constexpr int rounds = 3;                                      // after each turn, the forearm points elsewhere
    for (int i = 0; i < rounds; ++i) {
        const Quat facing = limb.end->Rotation();
        const HandAxes axes(*limb.end);
        const Vec3 bone = glm::normalize(limb.end->Position() - limb.lower->Position()), along = facing * axes.along;
        const float most = glm::mix(glm::dot(facing * axes.palm, bone) < 0.0f ? inwards : back, holding, locked);
        const float excess = std::acos(std::clamp(glm::dot(bone, along), -1.0f, 1.0f)) - most;
        if (excess <= 0.0f) return;
        const Vec3 axis = glm::cross(along, bone), palm = Palm();
        limb.end->SetRotation(glm::angleAxis(excess, axis / std::max(glm::length(axis), 0.01f)) * facing);
        limb.Reach(limb.end->Position() + palm - Palm());
    }
}

/// Closes both joints of the fingers until what the hand holds stops them. The thumb follows.
void DrawnArms::Arm::Close(const SkinPatch& held, float firmness, float seconds)
{
    const auto [along, palm, out] = HandAxes(*limb.end);
    const float length = glm::length(tips->LocalPosition()), thickness = 0.2f * length;
    const Vec3 hinge = glm::cross(along, palm);
    const auto depthAt = [&](SceneObject& joint, float angle) {
        joint.SetLocalRotation(glm::angleAxis(angle, hinge));
        return thickness - held.To(joint.ToWorld(along * length), joint.Rotation() * palm).metres;
    };
    const auto close = [&](SceneObject& joint, Eased<float>& bent, float most) {
        constexpr float step = 0.12f;        // radians by which a finger's joint is bent further in each try
        constexpr float farthestBack = 0.6f; // radians by which a finger bends back if it would be in the body
        float angle = 0.0f, before = depthAt(joint, 0.0f);
        while (before > 0.0f && angle > -farthestBack) before = depthAt(joint, angle -= step);
        while (before < 0.0f && angle < most) {
            const float depth = depthAt(joint, angle + step);
            angle += depth < 0.0f ? step : step * before / (before - depth);
            if (depth >= 0.0f) break;
            before = depth;
        }
        joint.SetLocalRotation(glm::angleAxis(bent.Follow(angle, seconds), hinge));
        return bent.value;
    };
    constexpr float mostOfFingers = 1.5f, mostOfTips = 1.7f;
    const Quat openFingers = fingers->LocalRotation(), openTips = tips->LocalRotation();
    const float bent = close(*fingers, bentFingers, mostOfFingers) + close(*tips, bentTips, mostOfTips);
    const float fist = std::max(bent, 0.0f) / (mostOfFingers + mostOfTips);
    const Vec3 free = glm::normalize(along * 0.068f + out * 0.032f + palm * 0.014f),
               closed = glm::normalize(along * 0.044f - out * 0.03f + palm * 0.056f);
    const Quat folded = glm::angleAxis(std::acos(glm::dot(free, closed)) * std::pow(fist, 1.5f),
                                       glm::normalize(glm::cross(free, closed)));
    fingers->SetLocalRotation(glm::slerp(openFingers, fingers->LocalRotation(), firmness));
    tips->SetLocalRotation(glm::slerp(openTips, tips->LocalRotation(), firmness));
    thumb->SetLocalRotation(glm::slerp(thumb->LocalRotation(), folded, firmness));
}

/// Turns a hand whose fingers would be in the mat until they lie on it, with the palm down.
void DrawnArms::Arm::LayOnMat(float share) const
{
    constexpr float mat = 0.0f, skin = 0.015f; // metres: height of the mat, and from a finger's middle to its skin
    const HandAxes axes(*limb.end);
    const Vec3 wrist = limb.end->Position(), tip = tips->ToWorld(axes.along * glm::length(tips->LocalPosition()));
    if (tip.y >= mat + skin) return;
    const float length = glm::distance(wrist, tip), rise = std::clamp((mat + skin - wrist.y) / length, -1.0f, 1.0f);
    const Vec3 ahead = (tip - wrist) / length - limb.end->Rotation() * axes.palm;
    const Vec3 level = glm::normalize(Vec3(ahead.x, 0.0f, ahead.z)) * std::sqrt(1.0f - rise * rise);
    PointTo(*limb.end, tip, glm::mix(tip, wrist + (level + Vec3(0.0f, rise, 0.0f)) * length, share));
}
