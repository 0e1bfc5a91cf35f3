#include "fight/presentation/DrawnArms.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/DrawnLock.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

namespace {

constexpr float thickness = 0.03f; // metres from the middle of an arm to its skin

/// The angle at which a finger lies on the skin. `gapAt` bends the finger by so many radians, and returns how many
/// metres it is then away; a negative number inside the body. A finger that can't touch anything comes as near as it
/// can.
float AngleOnSkin(const auto& gapAt)
{
    constexpr float farthestBack = 0.6f, most = 1.4f, step = 0.12f; // radians
    float angle = 0.0f, gap = gapAt(angle);
    while (gap < 0.0f && angle > -farthestBack) gap = gapAt(angle -= step);
    float best = angle, nearest = gap;
    while (gap > 0.0f && angle < most) {
        const float before = std::exchange(gap, gapAt(angle += step));
        if (gap <= 0.0f) return angle - step * gap / (gap - before);
        if (gap < nearest) {
            nearest = gap;
            best = angle;
        }
    }
    return best;
}

/// The part of the body that is nearest to a place on its skin.
const Capsule& PartAt(Vec3 place, const Capsules& body)
{
    return *std::ranges::max_element(body, {}, [&](const Capsule& part) { return part.DepthOf(place); });
}

/// Whether the figure lies face down on the opponent, so that the hands can carry its weight.
bool LiesOn(const SceneObject& opponent, const SceneObject& figure)
{
    constexpr float steepest = 0.6f; // how far the chest looks down: 1 straight down, 0 ahead
    const SceneObject* chest = figure.FindDeep("Chest");
    return chest && chest->Forward().y < -steepest && IsUnder(opponent, figure);
}

/// The place on the body's skin that is nearest to a palm which is inside the trunk, or has passed the body so widely
/// that it no longer touches what it holds.
Vec3 PlaceOn(const Capsules& body, Vec3 palm)
{
    constexpr float touching = 0.1f; // metres
    const Capsule& part = PartAt(palm, body);
    const float gap = -part.DepthOf(palm);
    if (gap < touching) return palm + WayOut(palm, 0.0f, body);
    return palm - glm::normalize(part.WayTo(palm)) * gap;
}

/// How far a hand must turn on the skin, about the direction `out` of it, until its fingers run around the limb and not
/// along it. They point away from the forearm, and stay as they are on a trunk.
float AngleAround(const Capsule& part, Vec3 out, Vec3 fingers, Vec3 forearm)
{
    if (!part.isLimb) return 0.0f;
    constexpr float most = 0.9f, ahead = 0.5f; // radians; from where on the forearm clearly points around the limb
    const Vec3 across = glm::cross(out, part.to - part.from);
    const Vec3 around = across / std::max(glm::length(across), 0.001f) * std::copysign(1.0f, glm::dot(across, forearm));
    const float aside = std::atan2(glm::dot(glm::cross(fingers, around), out), glm::dot(fingers, around));
    return std::clamp(aside, -most, most) * glm::smoothstep(0.0f, ahead, glm::dot(around, forearm));
}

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

void DrawnArms::Bend(const PlayedClip& own, const PlayedClip& other, const Capsules& body, const Capsules& opponent,
                     const SkinSurface& skin, const Lunge& lunge, const DrawnLock& lock, float seconds)
{
    const bool isPropped = LiesOn(other.figure, own.figure);
    for (size_t i = 0; i < m_arms.size(); ++i) {
        Arm& arm = m_arms[i];
        if (!arm.limb || !arm.fingers || !arm.tips || !arm.thumb) continue;
        const std::string& hand = arm.limb.end->Name();
        const float locked = lock.FirmnessOf(i);
        const float firmness = std::max(FirmnessOf(hand, own), locked) * arm.NearnessTo(opponent);
        Limb forearm = arm.limb; // a hand can still move while only the upper arm is held
        forearm.upper = forearm.lower;
        const bool strikes = lunge.limbs.contains(hand), isHeld = FirmnessOn(forearm, own, other) > 0.0f;
        const bool isFree = firmness < 1.0f && !strikes && !isHeld;
        // an arm that the opponent's hand holds must touch that hand, but it doesn't go through the trunk
        Capsules inWay = opponent;
        if (isHeld) std::erase_if(inWay, [](const Capsule& part) { return part.isLimb; });
        // forearms lie close along the neck while their hands pull up the chin
        arm.PassBy(inWay, !strikes && !lock.IsUnderChin(i), seconds);
        Vec3 way = !strikes ? arm.WayOutOf(isFree ? body : Capsules(), inWay) * (1.0f - firmness) : Vec3(0.0f);
        if (isFree && isPropped) way += arm.WayToMat() * (1.0f - firmness);
        const SkinPatch held = firmness > 0.0f ? skin.Around(PlaceOn(opponent, arm.Palm())) : SkinPatch({});
        if (!held.IsEmpty()) way += arm.TurnPalmTo(held, opponent, firmness, lock.FirmnessAround(i), seconds);
        arm.MoveBy(way, seconds);
        if (!strikes) arm.StayOutOf(opponent);
        arm.swivel.Bend(arm.limb, body, opponent, seconds);
        arm.EaseWrist(locked);
        const Capsule& part = PartAt(arm.Palm(), opponent);
        constexpr float thick = 0.07f; // metres: radius of a limb that yields as much as fingers can press
        const float squeeze = part.isLimb                     ? std::min(part.radius / thick, 1.0f)
                              : lock.FirmnessAround(i) > 0.0f ? 1.0f
                                                              : 0.3f;
        if (!held.IsEmpty()) arm.Close(held, firmness, squeeze, seconds);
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
    way += WayOut(middle + way, palm, opponent);
    way += WayOut(limb.end->Position() + way, palm, opponent);
    return way + WayOut(limb.end->Position() + way, palm, body);
}

/// The way of a hand that hangs above the mat until it lies there. A hand that is far up belongs to a raised arm.
Vec3 DrawnArms::Arm::WayToMat() const
{
    constexpr float wrist = 0.05f, near = 0.3f, far = 0.45f; // metres above the mat: a wrist on it; a hand that hangs
    const float height = limb.end->Position().y;
    return Vec3(0.0f, std::min(wrist - height, 0.0f) * (1.0f - glm::smoothstep(near, far, height)), 0.0f);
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
            const float depth = part.ThicknessOn(out) + thickness - glm::length(out);
            if (depth <= deepest) continue;
            deepest = depth;
            const Vec3 aside = out - bone * glm::dot(out, bone);
            way = aside / std::max(glm::length(aside), 0.02f) * ((depth - slack) / along);
        }
    return way;
}

Vec3 DrawnArms::Arm::Palm() const { return limb.end->ToWorld(HandAxes(*limb.end).MiddleOfPalm(*fingers)); }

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

/// Turns the palm to the skin, and the fingers around the limb that the hand holds, unless DrawnLock has done so
/// (`around` is 1). Returns how far, and in which direction, the hand must then move to lie on the skin.
Vec3 DrawnArms::Arm::TurnPalmTo(const SkinPatch& held, const Capsules& opponent, float firmness, float around,
                                float seconds)
{
    const HandAxes axes(*limb.end);
    const Quat rotation = limb.end->Rotation();
    const Vec3 palm = Palm(), facing = rotation * axes.palm;
    const auto [gap, out] = held.To(palm, facing);
    constexpr float most = 0.8f; // radians by which the palm turns at most
    const float angle = std::acos(std::clamp(-glm::dot(facing, out), -1.0f, 1.0f));
    const Vec3 axis = glm::cross(facing, -out) / std::max(glm::length(glm::cross(facing, out)), 0.01f);
    const float turning = firmness * (1.0f - around);
    const Quat toSkin = glm::angleAxis(std::min(angle, most) * turning, axis);
    const Vec3 forearm = glm::normalize(limb.end->Position() - limb.lower->Position());
    const float aside = AngleAround(PartAt(palm, opponent), out, toSkin * rotation * axes.along, forearm);
    const Quat turn = glm::angleAxis(aside * turning, out) * toSkin;
    const Vec3 now = turned.Follow(glm::axis(turn) * glm::angle(turn), seconds);
    if (const float size = glm::length(now); size > 0.001f)
        limb.end->SetRotation(glm::angleAxis(size, now / size) * rotation);
    constexpr float far = 0.25f; // metres from which on the skin is out of reach
    return gap < far ? (palm - out * gap - Palm()) * firmness : Vec3(0.0f);
}

void DrawnArms::Arm::MoveBy(Vec3 way, float seconds)
{
    // metres: the hand moves by `farthest` at most, and not at all by less than `least`
    constexpr float farthest = 0.25f, least = 0.001f;
    way = Towards(Vec3(0.0f), way, farthest);
    if (glm::length(moved.Follow(way, seconds)) > least) limb.Reach(limb.end->Position() + moved.value);
}

/// A palm presses into flesh only as far as that yields, however fast the bodies come together.
void DrawnArms::Arm::StayOutOf(const Capsules& opponent) const
{
    constexpr float yielding = 0.03f; // metres
    const Vec3 way = WayOut(Palm(), -yielding, opponent);
    if (way != Vec3(0.0f)) limb.Reach(limb.end->Position() + way);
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

/// Bends both joints of the fingers alike until one of them lies on what the hand holds, and then the tips alone until
/// they do so, too. The thumb is spread, and lies on it from the other side. Then all of them `squeeze` what they hold,
/// from 0 to 1: fingers that only touch it seem to stroke it.
void DrawnArms::Arm::Close(const SkinPatch& held, float firmness, float squeeze, float seconds)
{
    constexpr float byFingers = 0.2f, byTips = 0.5f, byThumb = 0.32f; // radians that they go on into the flesh at most
    const auto [along, palm, side] = HandAxes(*limb.end);
    const float length = glm::length(tips->LocalPosition()); // of a finger from its first joint to the second
    const Vec3 hinge = glm::cross(along, palm);
    const auto gapOf = [&](SceneObject& joint, Vec3 pad) {
        return held.To(joint.ToWorld(pad * length), joint.Rotation() * palm).metres;
    };
    const auto bend = [&](SceneObject& joint, float angle) { joint.SetLocalRotation(glm::angleAxis(angle, hinge)); };
    // places on the skin, from the joint on, as parts of `length`
    const Vec3 middlePad = along * 0.9f + palm * 0.36f, tipPad = along * 0.9f + palm * 0.55f, aside = side * 1.1f;
    // A hand that lies aslant presses the forefinger or the little finger into the skin, by so many metres at most.
    constexpr float pressed = 0.035f;
    const auto gapOfTips = [&] {
        return std::min(
            {gapOf(*tips, tipPad), gapOf(*tips, tipPad + aside) + pressed, gapOf(*tips, tipPad - aside) + pressed});
    };

    const std::array open{fingers->LocalRotation(), tips->LocalRotation(), thumb->LocalRotation()};
    const float both = AngleOnSkin([&](float angle) {
        bend(*fingers, angle);
        bend(*tips, angle);
        return std::min(gapOf(*fingers, middlePad), gapOfTips());
    });
    bend(*fingers, both);
    const float more = AngleOnSkin([&](float angle) {
        bend(*tips, both + angle);
        return gapOfTips();
    });
    bend(*fingers, bentFingers.Follow(both + byFingers * squeeze, seconds));
    bend(*tips, bentTips.Follow(both + more + byTips * squeeze, seconds));

    const Vec3 straight = glm::normalize(along * 0.068f + side * 0.032f + palm * 0.014f),
               spread = along * 0.6f + side * 0.8f, thumbPad = straight * 1.6f + palm * 0.3f;
    const auto bendThumb = [&](float angle) {
        const Vec3 there = spread * std::cos(angle) + palm * std::sin(angle);
        thumb->SetLocalRotation(
            glm::angleAxis(std::acos(glm::dot(straight, there)), glm::normalize(glm::cross(straight, there))));
    };
    const float thumbAngle = AngleOnSkin([&](float angle) {
        bendThumb(angle);
        return gapOf(*thumb, thumbPad);
    });
    bendThumb(bentThumb.Follow(thumbAngle + byThumb * squeeze, seconds));

    const std::array joints{fingers, tips, thumb};
    for (size_t i = 0; i < joints.size(); ++i)
        joints[i]->SetLocalRotation(glm::slerp(open[i], joints[i]->LocalRotation(), firmness));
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
