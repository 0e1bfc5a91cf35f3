#include "fight/presentation/DrawnLock.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

/// Whether the fighter stands on the mat, and nobody carries the body.
bool IsOnOwnFeet(const PlayedClip& played)
{
    constexpr float own = 0.9f;
    return played.HasHipsUp() && played.clip.OwnSizeAt(played.place) > own;
}

/// Whether hands that hold this spot belong to a lock. Others carry the opponent or hold the legs.
bool CanLock(std::string_view spot)
{
    return spot.find("under") == std::string_view::npos &&
           std::ranges::any_of(std::array{"Neck", "Head", "Arm", "Forearm"},
                               [&](std::string_view part) { return spot.starts_with(part); });
}

/// The place of a spot along its bone: "ArmL.back@0.4" is 0.4 of the way from the shoulder to the elbow.
float ShareOf(const std::string& spot)
{
    const size_t at = spot.find('@');
    return at == std::string::npos ? 0.5f : std::strtof(spot.c_str() + at + 1, nullptr);
}

/// The way aside after which this head is beside the opponent's, and not in it, once the two have come closer by `way`.
Vec3 WayAsideOf(const SceneObject& own, const SceneObject& opponent, Vec3 way)
{
    const SceneObject *head = own.FindDeep("Head"), *other = opponent.FindDeep("Head");
    if (!head || !other) return Vec3(0.0f);
    constexpr float hair = 0.03f; // metres between the two heads, for hair and hats
    const auto radiusOf = [](const SceneObject& figure) {
        const SkinSpots::Spots& skin = SkinSpots::Of(figure);
        return glm::distance(SkinSpots::PlaceOn(skin, "Head.left"), SkinSpots::PlaceOn(skin, "Head.right")) / 2.0f;
    };
    const Vec3 gap = head->ToWorld(skullMiddle) + way - other->ToWorld(skullMiddle);
    const Vec3 side = glm::cross(own.Forward(), Vec3(0.0f, 1.0f, 0.0f));
    const float aside = glm::dot(gap, side), nearest = radiusOf(own) + radiusOf(opponent) + hair;
    const float free = nearest * nearest - (glm::dot(gap, gap) - aside * aside);
    const float missing = std::sqrt(std::max(free, 0.0f)) - std::abs(aside);
    return side * (aside < 0.0f ? -1.0f : 1.0f) * std::max(missing, 0.0f);
}

/// Brings the shoulders nearer, half of the way with the hips and half by bending the trunk. The face still looks where
/// it did.
void ComeNearer(SceneObject& figure, Vec3 way)
{
    SceneObject *neck = figure.FindDeep("Neck"), *head = figure.FindDeep("Head");
    if (!neck || !head) return;
    const Quat facing = head->Rotation(), upright = neck->Rotation();
    LeanBy(figure, way * 0.5f);
    BendTrunk(figure, way * 0.5f);
    neck->SetRotation(glm::slerp(neck->Rotation(), upright, 0.5f));
    head->SetRotation(facing);
}

}

void DrawnLock::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    for (size_t i = 0; i < m_hands.size(); ++i) {
        const std::string side = i == 0 ? "L" : "R";
        m_hands[i].arm = Limb(figure, "Hand" + side);
        m_hands[i].fingers = figure.FindDeep("Fingers" + side);
    }
}

std::optional<DrawnLock::Held> DrawnLock::HeldAt(const SceneObject& opponent, const std::string& spot)
{
    const std::string name = spot.substr(0, spot.find('.'));
    const bool isNeck = name == "Neck" || name == "Head",
               isArm = name.starts_with("Arm") || name.starts_with("Forearm");
    if ((!isNeck && !isArm) || spot.find("under") != std::string::npos || spot.find("front") != std::string::npos)
        return std::nullopt;
    const SceneObject *joint = opponent.FindDeep(name),
                      *next = opponent.FindDeep(isNeck                    ? "Head"
                                                : name.starts_with("Arm") ? "Forearm" + name.substr(3)
                                                                          : "Hand" + name.substr(7));
    if (!joint || !next) return std::nullopt;
    const Vec3 from = name == "Head" ? opponent.FindDeep("Neck")->Position() : joint->Position(), to = next->Position();
    const float share = isNeck ? 0.45f : ShareOf(spot);
    Held held{glm::mix(from, to, share), glm::normalize(to - from), 0.0f, isNeck};
    for (const SkinSpots::Flesh& flesh : SkinSpots::FleshOf(opponent))
        if (flesh.joint == (name == "Head" ? "Neck" : name))
            held.radius =
                std::max(held.radius, Capsule{opponent.FindDeep(flesh.joint)->ToWorld(flesh.from),
                                              opponent.FindDeep(flesh.joint)->ToWorld(flesh.to), flesh.radius, isArm}
                                          .DepthOf(held.middle));
    return held;
}

void DrawnLock::ComeCloser(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, float seconds)
{
    // metres that the two come closer, and that they step aside, at most; seconds by which they do so later
    constexpr float farthest = 0.45f, widest = 0.25f, lag = 0.06f, least = 0.001f;
    constexpr Vec3 level{1.0f, 0.0f, 1.0f};
    Vec3 way(0.0f);
    float firmness = 0.0f;
    if (IsOnOwnFeet(own) && IsOnOwnFeet(opponent))
        for (const Hand& hand : m_hands) {
            if (!hand.arm || !hand.fingers) continue;
            for (const Grip& grip : GripsOf(hand.arm, own, opponent)) {
                const Vec3 missing = MissingTo(hand, grip.spot, opponent.figure, body) * grip.firmness;
                if (glm::length(missing) > glm::length(way)) way = missing;
                firmness = std::max(firmness, grip.firmness);
            }
        }
    way = Towards(Vec3(0.0f), way * level, farthest);
    if (firmness > 0.0f) way += Towards(Vec3(0.0f), WayAsideOf(own.figure, opponent.figure, way) * firmness, widest);
    m_closer = SmoothDamp(m_closer, way, m_closing, lag, seconds);
    if (glm::length(m_closer) < least) return;
    ComeNearer(own.figure, m_closer * 0.5f);
    ComeNearer(opponent.figure, m_closer * -0.5f);
}

/// The way that is missing until the hand reaches what it holds with a bent elbow.
Vec3 DrawnLock::MissingTo(const Hand& hand, const std::string& spot, const SceneObject& opponent,
                          const Capsules& body) const
{
    constexpr float comfortable = 0.9f; // part of the arm's length
    const Vec3 shoulder = hand.arm.upper->Position(), elbow = hand.arm.lower->Position();
    const auto held = HeldAt(opponent, spot);
    const Vec3 way = (held ? On(hand, *held, body).wrist : SkinSpots::PlaceOn(opponent, spot)) - shoulder;
    const float reach = comfortable * (glm::distance(shoulder, elbow) + glm::distance(elbow, hand.arm.end->Position()));
    return way * std::max(1.0f - reach / glm::length(way), 0.0f);
}

void DrawnLock::Hold(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, float seconds)
{
    const bool canHold = IsOnOwnFeet(own) && IsOnOwnFeet(opponent);
    const bool isSeized = canHold && own.clip.touches && !own.clip.touches->isAttacker;
    for (Hand& hand : m_hands) {
        if (!hand.arm || !hand.fingers) continue;
        std::vector<Grip> grips = canHold ? GripsOf(hand.arm, own, opponent) : std::vector<Grip>();
        if (isSeized && grips.empty()) grips.push_back(HoldingArm(hand.arm.end->Name(), opponent));
        Lay(hand, grips, opponent.figure, body, seconds);
    }
}

std::vector<DrawnLock::Grip> DrawnLock::GripsOf(const Limb& hand, const PlayedClip& own, const PlayedClip& opponent)
{
    const std::string& name = hand.end->Name();
    std::vector<Grip> grips;
    if (own.clip.touches)
        for (const ClipTouches::Grip& grip : own.clip.touches->grips)
            if (own.OwnSide(grip.hand) == name)
                grips.push_back({opponent.OwnSide(grip.partnerSpot), ::FirmnessOf(grip, own)});
    if (own.lead.hand == name) grips.push_back({"Neck.back", own.lead.firmness});
    std::erase_if(grips, [&](const Grip& grip) { return grip.firmness <= 0.0f || !CanLock(grip.spot); });
    return grips;
}

/// What the free hand of a seized fighter holds: the arm that holds the fighter. If both do, the facing one.
DrawnLock::Grip DrawnLock::HoldingArm(const std::string& free, const PlayedClip& holder)
{
    const auto firmnessOf = [&](const std::string& hand) {
        return std::max(::FirmnessOf(hand, holder), holder.lead.hand == hand ? holder.lead.firmness : 0.0f);
    };
    const std::string facing = SkinSpots::OtherSide(free);
    const bool isFacing = firmnessOf(facing) > 0.0f;
    const std::string& holding = isFacing ? facing : free;
    return {"Forearm" + holding.substr(4) + (isFacing ? ".top@0.6" : ".top@0.2"), firmnessOf(holding)};
}

/// Moves the hand to what it holds, and from one grip to the next without a jump.
void DrawnLock::Lay(Hand& hand, const std::vector<Grip>& grips, const SceneObject& opponent, const Capsules& body,
                    float seconds) const
{
    // metres beyond the arm's length: a hand tries to reach what is up to `near` away, and nothing that is `far` away
    constexpr float near = 0.1f, far = 0.3f, lag = 0.05f, least = 0.001f;
    const Vec3 wrist = hand.arm.end->Position();
    const Quat facing = hand.arm.end->Rotation();
    Vec3 way(0.0f);
    Quat turn(1.0f, 0.0f, 0.0f, 0.0f);
    float all = 0.0f;
    for (const Grip& grip : grips) {
        const auto held = HeldAt(opponent, grip.spot);
        if (!held || grip.firmness <= 0.0f) continue;
        const auto [place, rotation] = On(hand, *held, body);
        const float firmness =
            grip.firmness * (1.0f - glm::smoothstep(near, far, glm::length(hand.arm.Missing(place))));
        all += firmness;
        way += (place - wrist) * firmness;
        turn = glm::slerp(turn, rotation * glm::inverse(facing), firmness / std::max(all, 1.0f));
    }
    hand.firmness = Towards(hand.firmness, std::min(all, 1.0f), seconds / lag);
    hand.way = SmoothDamp(hand.way, way / std::max(all, 1.0f), hand.speed, lag, seconds);
    hand.turn = glm::slerp(hand.turn, turn, 1.0f - std::exp(-2.0f * seconds / lag));
    if (hand.firmness <= 0.0f && glm::length(hand.way) < least) return;
    hand.arm.Reach(wrist + hand.way);
    hand.arm.end->SetRotation(hand.turn * facing);
}

/// Where the wrist is, and how the hand is turned, when it closes around what it holds.
DrawnLock::Placed DrawnLock::On(const Hand& hand, const Held& held, const Capsules& body) const
{
    // radians by which the palm lies behind the neck or the limb, instead of beside it
    constexpr float behindNeck = 1.15f, behindArm = 0.5f, behindNearArm = 1.3f;
    const Vec3 shoulder = hand.arm.upper->Position();
    const float length = glm::distance(shoulder, hand.arm.lower->Position()) +
                         glm::distance(hand.arm.lower->Position(), hand.arm.end->Position());
    const float nearness = 1.0f - glm::smoothstep(0.35f, 0.65f, glm::distance(shoulder, held.middle) / length);
    const float behind = held.isNeck ? behindNeck : glm::mix(behindArm, behindNearArm, nearness);
    const Vec3 outer = shoulder - m_hands[&hand == &m_hands[0] ? 1 : 0].arm.upper->Position();
    const Vec3 there = held.middle - shoulder;
    const Vec3 ahead = glm::normalize(there - held.axis * glm::dot(there, held.axis));
    Vec3 aside = glm::cross(held.axis, ahead);
    if (glm::dot(aside, outer) < 0.0f) aside = -aside;
    const Vec3 out = aside * std::cos(behind) + ahead * std::sin(behind);
    const Vec3 along = ahead * std::cos(behind) - aside * std::sin(behind);
    const HandAxes axes(*hand.arm.end);
    const glm::mat3 from(axes.along, axes.palm, glm::cross(axes.along, axes.palm)),
        to(along, -out, glm::cross(along, -out));
    const Quat rotation = glm::normalize(glm::quat_cast(to * glm::transpose(from)));
    const Vec3 palm = rotation * (axes.along * 0.8f + axes.palm * 0.3f) * glm::length(hand.fingers->LocalPosition());
    constexpr float step = 0.01f, farthest = 0.2f; // metres
    float radius = held.radius;
    const auto isInside = [&](Vec3 at) {
        return std::ranges::any_of(body, [&](const Capsule& part) { return !part.isLimb && part.DepthOf(at) > 0.0f; });
    };
    while (held.isNeck && radius < farthest && isInside(held.middle + out * radius)) radius += step;
    return {held.middle + out * radius - palm, rotation};
}
