#include "fight/presentation/DrawnLock.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SkinSpots.h"

#include <glm/gtx/quaternion.hpp>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

namespace {

/// Whether the fighter stands on the mat, and nobody carries the body.
bool IsOnOwnFeet(const PlayedClip& played)
{
    constexpr float own = 0.9f;
    return played.HasHipsUp() && played.clip.OwnSizeAt(played.place) > own;
}

/// Whether hands that hold this spot belong to a lock. Others carry the opponent, such as those below an upper arm.
bool CanLock(std::string_view spot)
{
    const bool isBelow = spot.find("under") != std::string_view::npos && !spot.starts_with("Forearm");
    return !isBelow && std::ranges::any_of(std::array{"Neck", "Head", "Arm", "Forearm", "Shin"},
                                           [&](std::string_view part) { return spot.starts_with(part); });
}

/// Whether this spot is on an arm, a thigh or a foot. Clips hold shins well enough.
bool IsOnLimb(std::string_view spot)
{
    return std::ranges::any_of(std::array{"Arm", "Forearm", "Thigh", "Foot"},
                               [&](std::string_view part) { return spot.starts_with(part); });
}

/// Whether a hand that holds this spot grips the throat. It does so even while it lifts the opponent.
bool IsThroat(std::string_view spot) { return spot.starts_with("Neck.front"); }

const std::string chin = "Head.chin";

/// Whether the fighter pulls up the opponent's head with both hands.
bool HoldsChinWithBothHands(const PlayedClip& own)
{
    return own.clip.touches && std::ranges::count_if(own.clip.touches->grips, [&](const ClipTouches::Grip& grip) {
                                   return grip.partnerSpot == chin && FirmnessOf(grip, own) > 0.0f;
                               }) == 2;
}

/// How easily the arm reaches the place: 1 easily, 0 not at all. Hands that the clip doesn't lead neither stretch for
/// something nor reach past the head, nor fold the arm for something beside the shoulder.
float EaseOf(const Limb& arm, Vec3 place, bool isChosen)
{
    const float farthest = isChosen ? 0.05f : 0.3f, highest = 0.25f; // metres
    constexpr float nearest = 0.45f; // part of the arm's length: the elbow can't bend more
    const Vec3 shoulder = arm.upper->Position();
    const float missing = glm::length(arm.Missing(place)), height = place.y - shoulder.y;
    const float ease = 1.0f - glm::smoothstep(farthest / 3.0f, farthest, missing);
    if (!isChosen) return ease;
    return ease * (1.0f - glm::smoothstep(highest / 2.0f, highest, height)) * arm.IsInFront(place) *
           glm::smoothstep(nearest, nearest * 1.3f, glm::distance(place, shoulder) / arm.Length());
}

/// Whether the opponent's arm that this hand of the victim holds also holds the victim's arm. Then one of the two must
/// be inside the other, or they would go through each other.
bool IsBetweenArms(const std::string& hand, const std::string& spot, const PlayedClip& own, const PlayedClip& opponent)
{
    if (!own.IsVictim() || !opponent.clip.touches || !spot.starts_with("Arm")) return false;
    const std::string arm = "Arm" + hand.substr(4), holding = "Hand" + spot.substr(3, 1);
    return std::ranges::any_of(opponent.clip.touches->grips, [&](const ClipTouches::Grip& grip) {
        return opponent.OwnSide(grip.hand) == holding && own.OwnSide(grip.partnerSpot).starts_with(arm);
    });
}

/// Whether this hand strikes, or is about to, with its forearm or elbow, too.
bool IsBusy(const std::string& hand, const PlayedClip& own)
{
    constexpr float windUp = 0.3f, followThrough = 0.1f; // seconds
    const float now = own.place * own.clip.Length();
    return std::ranges::any_of(own.clip.blows, [&](const ClipBlow& blow) {
        const std::string limb = own.OwnSide(blow.limb);
        return (limb.starts_with("Hand") || limb.starts_with("Forearm")) && limb.back() == hand.back() &&
               blow.time - windUp < now && now < blow.time + followThrough;
    });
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
        Hand& hand = m_hands[i];
        hand.arm = Limb(figure, "Hand" + side);
        hand.fingers = figure.FindDeep("Fingers" + side);
        if (hand.arm) hand.NoteDrawn();
    }
}

std::optional<DrawnLock::Held> DrawnLock::HeldAt(const SceneObject& opponent, const std::string& spot)
{
    const bool isThroat = IsThroat(spot);
    if (!isThroat && spot.find("front") != std::string::npos) return std::nullopt;
    const std::string name = spot.substr(0, spot.find('.')), side(1, name.back());
    const auto [bone, end] = name.starts_with("Forearm") ? std::pair(name, "Hand" + side)
                             : name.starts_with("Arm")   ? std::pair(name, "Forearm" + side)
                             : name.starts_with("Thigh") ? std::pair(name, "Shin" + side)
                             : name.starts_with("Shin")  ? std::pair(name, "Foot" + side)
                             : name.starts_with("Foot")  ? std::pair(name, "Toe" + side)
                                                         : std::pair<std::string, std::string>("Neck", "Head");
    const bool isNeck = bone == "Neck";
    if (const SceneObject* head = opponent.FindDeep("Head"); spot == chin && head)
        return Held{.joint = head, .middle = SkinSpots::PlaceOn(opponent, chin), .isChin = true};
    const SceneObject *joint = opponent.FindDeep(bone), *next = opponent.FindDeep(end);
    if (!joint || !next) return std::nullopt;
    constexpr float middleOfNeck = 0.15f, throat = 0.7f;
    // A palm on a throat or an upper arm lies in front of it, and the fingers close around it where the audience sees
    // them.
    // The fork of a hand on the throat is below the chin, so that thumb and fingers hold the neck from two sides.
    constexpr float throatSteep = 0.75f;
    constexpr float throatBehind = -0.8f, neckBehind = 1.2f, upperArmBehind = -1.3f, othersBehind = 0.3f;
    const Vec3 from = joint->Position(), to = next->Position();
    Held held{.joint = joint,
              .middle = glm::mix(from, to,
                                 isThroat ? throat
                                 : isNeck ? middleOfNeck
                                          : ShareOf(spot)),
              .axis = glm::normalize(to - from),
              .nape = SkinSpots::PlaceOn(opponent, "Neck.back") - from,
              .isNeck = isNeck,
              .behind = isThroat                  ? throatBehind
                        : isNeck                  ? neckBehind
                        : bone.starts_with("Arm") ? upperArmBehind
                                                  : othersBehind,
              .steep = isThroat ? throatSteep : 0.0f};
    held.spot = SkinSpots::PlaceOn(opponent, spot) - held.middle;
    for (const SkinSpots::Flesh& flesh : SkinSpots::FleshOf(opponent)) {
        const auto part = [&](const SceneObject& of) {
            return Capsule{of.ToWorld(flesh.from), of.ToWorld(flesh.to), flesh.radius, !isNeck};
        };
        if (flesh.joint == bone) held.radius = std::max(held.radius, part(*joint).DepthOf(held.middle));
        if (flesh.joint == end) held.beyond.push_back(part(*next));
    }
    return held;
}

float DrawnLock::FirmnessAround(size_t arm) const { return IsUnderChin(arm) ? 0.0f : m_hands[arm].firmness; }

bool DrawnLock::IsUnderChin(size_t arm) const
{
    return std::ranges::any_of(m_hands[arm].grips, [](const Grip& grip) { return grip.spot == chin; });
}

void DrawnLock::ComeCloser(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, float seconds)
{
    // metres that the two come closer, and that they step aside, at most; seconds by which they do so later
    constexpr float farthest = 0.45f, widest = 0.25f, lag = 0.065f, least = 0.001f;
    const auto [missing, firmness] = MissingTo(own, opponent, body);
    Vec3 way = Towards(Vec3(0.0f), missing + m_more * firmness, farthest);
    if (firmness > 0.0f) way += Towards(Vec3(0.0f), WayAsideOf(own.figure, opponent.figure, way) * firmness, widest);
    m_closer = SmoothDamp(m_closer, way, m_closing, lag, seconds);
    if (glm::length(m_closer) < least) return;
    ComeNearer(own.figure, m_closer * 0.5f);
    ComeNearer(opponent.figure, m_closer * -0.5f);
}

/// The way that is missing until all hands reach what they hold with bent elbows, and how firmly they hold it.
DrawnLock::Gap DrawnLock::MissingTo(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body) const
{
    Gap gap;
    constexpr float untilApart = 0.2f; // seconds after a blow with the head until the heads are side by side again
    if (IsButting(own, untilApart) || !IsOnOwnFeet(own) || !IsOnOwnFeet(opponent)) return gap;
    for (const Hand& hand : m_hands) {
        if (!hand.arm || !hand.fingers) continue;
        for (const Grip& grip : GripsOf(hand.arm, own, opponent)) {
            if (!CanLock(grip.spot)) continue;
            const Vec3 missing = MissingTo(hand, grip, opponent.figure, body) * grip.firmness;
            if (glm::length(missing) > glm::length(gap.way)) gap.way = missing;
            gap.firmness = std::max(gap.firmness, grip.firmness);
        }
    }
    return gap;
}

Vec3 DrawnLock::MissingTo(const Hand& hand, const Grip& grip, const SceneObject& opponent, const Capsules& body) const
{
    const Vec3 shoulder = hand.arm.upper->Position();
    const auto held = HeldAt(opponent, grip.spot);
    const Vec3 way = (held ? On(hand, *held, grip, body).place : SkinSpots::PlaceOn(opponent, grip.spot)) - shoulder;
    return way * std::max(1.0f - grip.reach * hand.arm.Length() / glm::length(way), 0.0f);
}

void DrawnLock::Hold(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, float seconds)
{
    const bool canHold = IsOnOwnFeet(own) && IsOnOwnFeet(opponent);
    // hands in front of the face would hide a blow with the head
    const bool isSeized = canHold && (own.IsVictim() || opponent.lead.firmness > 0.0f) && !IsButting(opponent, 0.0f);
    // Trunks and heads have moved the two apart again. What is missing now is added in the next frame, several times,
    // since only a part of it arrives.
    constexpr float gain = 3.0f, lag = 0.06f;
    m_more = glm::mix(m_more, MissingTo(own, opponent, body).way * gain, 1.0f - std::exp(-seconds / lag));
    // a fighter who is bent double would have to reach through the own neck
    constexpr float bent = 0.2f, upright = 0.5f; // how steep the chest is, from 0 to 1
    const SceneObject* chest = own.figure.FindDeep("Chest");
    const float uprightness = chest ? glm::smoothstep(bent, upright, chest->Up().y) : 1.0f;
    for (Hand& hand : m_hands) {
        if (!hand.arm || !hand.fingers) continue;
        const std::string& name = hand.arm.end->Name();
        const std::vector<Grip> before = std::exchange(hand.grips, GripsOf(hand.arm, own, opponent));
        for (Grip& grip : hand.grips) grip.isOnSpot = !canHold && IsOnLimb(grip.spot);
        std::erase_if(hand.grips, [&](const Grip& grip) {
            if (canHold) return !CanLock(grip.spot);
            return !IsThroat(grip.spot) && !grip.isOnSpot && !(grip.spot == chin && HoldsChinWithBothHands(own));
        });
        if (hand.grips.empty() && isSeized) {
            hand.grips = ChosenBy(name, opponent);
            for (Grip& grip : hand.grips) grip.firmness *= uprightness;
        }
        // a fighter who leads the opponent by the neck also takes an arm, or the shoulder if the arm hangs too low
        if (hand.grips.empty() && canHold && own.lead.firmness > 0.0f && !IsBusy(name, own)) {
            const std::string arm = "Arm" + SkinSpots::OtherSide(name).substr(4);
            hand.grips = {{arm + ".back@0.6", own.lead.firmness, true}, {arm + ".back@0.2", own.lead.firmness, true}};
        }
        // a hand that only has been drawn to what it holds lets go of it gradually
        for (const Grip& grip : before)
            if (grip.isChosen && grip.firmness > 0.0f &&
                std::ranges::find(hand.grips, grip.spot, &Grip::spot) == hand.grips.end()) {
                hand.grips.push_back(grip);
                hand.grips.back().firmness = 0.0f;
            }
        for (Grip& grip : hand.grips)
            if (const auto same = std::ranges::find(before, grip.spot, &Grip::spot); same != before.end())
                grip.onJoint = same->onJoint;
        Lay(hand, before, opponent.figure, body, seconds);
    }
}

/// How what a hand holds has turned since its joint had this rotation. A limb that only twists about its own length
/// slips through the hand.
Quat DrawnLock::TurnOf(const Held& held, Quat before)
{
    const Quat turn = held.joint->Rotation() * glm::inverse(before);
    if (held.isNeck || held.isChin) return turn;
    return glm::rotation(glm::inverse(turn) * held.axis, held.axis);
}

void DrawnLock::Follow(const SceneObject& opponent)
{
    for (const Hand& hand : m_hands) {
        if (!hand.arm) continue;
        const Vec3 wrist = hand.arm.end->Position();
        Vec3 way(0.0f);
        Quat facing = hand.arm.end->Rotation();
        float all = 0.0f;
        for (const Grip& grip : hand.grips)
            if (const auto held = HeldAt(opponent, grip.spot); held && grip.firmness > 0.0f) {
                const Quat turn = TurnOf(*held, grip.joint.rotation);
                way += (held->joint->Position() + turn * (wrist - grip.joint.place) - wrist) * grip.firmness;
                all += grip.firmness;
                facing = glm::slerp(facing, turn * hand.arm.end->Rotation(), grip.firmness / std::max(all, 1.0f));
            }
        if (all <= 0.0f) continue;
        hand.arm.Reach(wrist + way / std::max(all, 1.0f));
        hand.arm.end->SetRotation(facing);
    }
}

std::vector<DrawnLock::Grip> DrawnLock::GripsOf(const Limb& hand, const PlayedClip& own, const PlayedClip& opponent)
{
    // parts of the arm's length: hands reach far around the neck or an arm, less far for a chin, and least far if the
    // fighter leads the opponent
    constexpr float around = 0.88f, ahead = 0.8f, leading = 0.7f;
    const std::string& name = hand.end->Name();
    std::vector<Grip> grips;
    if (own.clip.touches)
        for (const ClipTouches::Grip& grip : own.clip.touches->grips)
            if (own.OwnSide(grip.hand) == name)
                grips.push_back({.spot = opponent.OwnSide(grip.partnerSpot),
                                 .firmness = ::FirmnessOf(grip, own),
                                 .reach = IsThroat(grip.partnerSpot) ? ahead : around,
                                 .isInside = IsBetweenArms(name, opponent.OwnSide(grip.partnerSpot), own, opponent)});
    if (own.lead.hand == name) grips.push_back({.spot = "Neck.back", .firmness = own.lead.firmness, .reach = leading});
    std::erase_if(grips, [&](const Grip& grip) { return grip.firmness <= 0.0f; });
    return grips;
}

/// What the free hand of a seized fighter holds, from the best on: the arm that holds the fighter, which is the facing
/// one if both do, or else a thigh.
std::vector<DrawnLock::Grip> DrawnLock::ChosenBy(const std::string& free, const PlayedClip& holder)
{
    const auto firmnessOf = [&](const std::string& hand) {
        return std::max(::FirmnessOf(hand, holder), holder.lead.hand == hand ? holder.lead.firmness : 0.0f);
    };
    const std::string facing = SkinSpots::OtherSide(free);
    const bool isFacing = firmnessOf(facing) > 0.0f;
    const std::string& holding = isFacing ? facing : free;
    const float firmness = firmnessOf(holding);
    return {{"Forearm" + holding.substr(4) + (isFacing ? ".top@0.45" : ".top@0.15"), firmness, true},
            {"Thigh" + facing.substr(4) + ".back@0.75", firmness, true}};
}

/// Moves the hand to what it holds, and from one grip to the next without a jump. Loosens grips that it can't reach.
void DrawnLock::Lay(Hand& hand, const std::vector<Grip>& before, const SceneObject& opponent, const Capsules& body,
                    float seconds) const
{
    constexpr float lag = 0.05f, secondsToChoose = 0.15f, least = 0.001f; // the last one in metres
    const Vec3 wrist = hand.arm.end->Position();
    const Quat facing = hand.arm.end->Rotation();
    Vec3 way(0.0f);
    Quat turn(1.0f, 0.0f, 0.0f, 0.0f);
    float all = 0.0f;
    for (Grip& grip : hand.grips) {
        const auto held = HeldAt(opponent, grip.spot);
        if (!held) continue;
        grip.joint = {held->joint->Position(), held->joint->Rotation()};
        const auto [place, rotation] = Stay(grip, *held->joint, On(hand, *held, grip, body), seconds);
        grip.firmness *= EaseOf(hand.arm, place, grip.isChosen);
        if (grip.isChosen)
            grip.firmness =
                Towards(FirmnessIn(before, grip), std::min(grip.firmness, 1.0f - all), seconds / secondsToChoose);
        if (grip.firmness <= 0.0f) continue;
        all += grip.firmness;
        way += (place - wrist) * grip.firmness;
        turn = glm::slerp(turn, rotation * glm::inverse(facing), grip.firmness / std::max(all, 1.0f));
    }
    hand.firmness = Towards(hand.firmness, std::min(all, 1.0f), seconds / lag);
    const Vec3 place = wrist + way / std::max(all, 1.0f), shoulder = hand.arm.upper->Position();
    const Quat rotation = turn * facing;
    if (HasLeapt(hand.grips, before, seconds)) {
        hand.behind = hand.place + shoulder - place;
        hand.speed = Vec3(0.0f);
        hand.turn = hand.rotation * glm::inverse(rotation);
    }
    hand.behind = SmoothDamp(hand.behind, Vec3(0.0f), hand.speed, lag, seconds);
    hand.turn = glm::slerp(hand.turn, Quat(1.0f, 0.0f, 0.0f, 0.0f), 1.0f - std::exp(-2.0f * seconds / lag));
    if (all > 0.0f || glm::length(hand.behind) > least) {
        hand.arm.Reach(hand.arm.RoundShoulder(place + hand.behind, place));
        hand.arm.end->SetRotation(hand.turn * rotation);
    }
    hand.NoteDrawn();
}

void DrawnLock::Hand::NoteDrawn()
{
    place = arm.end->Position() - arm.upper->Position();
    rotation = arm.end->Rotation();
}

/// How firmly the hand holds the same thing with these grips.
float DrawnLock::FirmnessIn(const std::vector<Grip>& grips, const Grip& grip)
{
    const auto same = std::ranges::find(grips, grip.spot, &Grip::spot);
    return same == grips.end() ? 0.0f : same->firmness;
}

/// Whether a grip has begun or ended within one frame, and not gradually.
bool DrawnLock::HasLeapt(const std::vector<Grip>& grips, const std::vector<Grip>& before, float seconds)
{
    constexpr float fastest = 15.0f; // by which the firmness of a grip changes in a second
    const auto leaps = [&](const Grip& grip) {
        return std::abs(FirmnessIn(grips, grip) - FirmnessIn(before, grip)) > fastest * seconds;
    };
    return std::ranges::any_of(grips, leaps) || std::ranges::any_of(before, leaps);
}

/// Keeps the hand at the same place of what it holds. If the hand should be elsewhere, it slides there slowly.
DrawnLock::Placed DrawnLock::Stay(Grip& grip, const SceneObject& held, const Placed& wanted, float seconds)
{
    constexpr float lag = 0.25f; // seconds
    const Placed there{held.ToLocal(wanted.place), glm::inverse(held.Rotation()) * wanted.rotation};
    const float share = grip.onJoint ? 1.0f - std::exp(-seconds / lag) : 1.0f;
    const Placed before = grip.onJoint.value_or(there);
    grip.onJoint =
        Placed{glm::mix(before.place, there.place, share), glm::slerp(before.rotation, there.rotation, share)};
    return {held.ToWorld(grip.onJoint->place), held.Rotation() * grip.onJoint->rotation};
}

/// Where the wrist is, and how the hand is turned, when it lies under the chin with the fingers towards the other hand.
DrawnLock::Placed DrawnLock::Under(const Hand& hand, const Held& chin)
{
    const SceneObject& head = *chin.joint;
    const Vec3 shoulder = hand.arm.upper->Position();
    const float side = std::copysign(1.0f, glm::dot(shoulder - head.Position(), head.Right()));
    const Vec3 along = head.Rotation() * glm::normalize(Vec3(-0.85f * side, -0.3f, 0.3f)),
               up = head.Rotation() * Vec3(0.0f, 1.0f, 0.2f);
    const Quat rotation = Facing(*hand.arm.end, along, glm::normalize(up - along * glm::dot(up, along)));
    constexpr float aside = 0.05f, below = 0.05f, behind = 0.02f, between = 0.02f; // metres; one hand lies in the other
    const Vec3 palm{aside * side, side > 0.0f ? -below - between : -below, -behind};
    const Vec3 place = chin.middle + head.Rotation() * palm;
    return {place - rotation * HandAxes(*hand.arm.end).MiddleOfPalm(*hand.fingers), rotation};
}

/// Where the wrist is, and how the hand is turned, when the palm lies on the spot and the fingers run around the limb.
DrawnLock::Placed DrawnLock::OnSpot(const Hand& hand, const Held& limb, const Grip& grip)
{
    const Vec3 across = limb.spot - limb.axis * glm::dot(limb.spot, limb.axis);
    const Vec3 out = across / std::max(glm::length(across), 0.001f), around = glm::cross(limb.axis, out);
    // the hand goes on around the limb in the direction in which it has seized it
    const Quat before = grip.onJoint ? limb.joint->Rotation() * grip.onJoint->rotation : hand.arm.end->Rotation();
    const bool isOther = glm::dot(before * HandAxes(*hand.arm.end).along, around) < 0.0f;
    const Quat rotation = Facing(*hand.arm.end, isOther ? -around : around, -out);
    const Vec3 palm = rotation * HandAxes(*hand.arm.end).MiddleOfPalm(*hand.fingers);
    // in the hollow of a bent knee, the hand would be in the calf; it lies farther up the thigh then
    constexpr float thickness = 0.05f, halfWidth = 0.045f, step = 0.01f, farthest = 0.15f; // metres
    const Vec3 onSkin = limb.middle + out * limb.radius;
    const auto isInside = [&](float moved) {
        const Vec3 hand = onSkin + out * thickness + limb.axis * (halfWidth - moved);
        return std::ranges::any_of(limb.beyond, [&](const Capsule& part) { return part.DepthOf(hand) > 0.0f; });
    };
    float moved = 0.0f;
    while (moved < farthest && isInside(moved)) moved += step;
    return {onSkin - limb.axis * moved - palm, rotation};
}

/// Where the wrist is, and how the hand is turned, when it closes around what it holds.
DrawnLock::Placed DrawnLock::On(const Hand& hand, const Held& held, const Grip& grip, const Capsules& body) const
{
    if (held.isChin) return Under(hand, held);
    if (grip.isOnSpot) return OnSpot(hand, held, grip);
    const bool fromInside = grip.isInside;
    constexpr float inside = -0.8f; // radians
    const float behind = fromInside ? inside : held.behind;
    const Vec3 shoulder = hand.arm.upper->Position();
    const Vec3 outer = shoulder - m_hands[&hand == &m_hands[0] ? 1 : 0].arm.upper->Position();
    // a hand on the neck goes to the nape, wherever the head has turned
    const Vec3 there = held.isNeck ? held.nape : held.middle - shoulder;
    const Vec3 across = there - held.axis * glm::dot(there, held.axis);
    const Vec3 ahead = across / std::max(glm::length(across), 0.001f);
    Vec3 aside = glm::cross(held.axis, ahead);
    if ((glm::dot(aside, outer) < 0.0f) != fromInside) aside = -aside;
    const Vec3 out = aside * std::cos(behind) + ahead * std::sin(behind);
    const Vec3 around = ahead * std::cos(behind) - aside * std::sin(behind);
    const Vec3 along = around * std::cos(held.steep) + held.axis * std::sin(held.steep);
    const Quat rotation = Facing(*hand.arm.end, along, -out);
    const Vec3 palm = rotation * HandAxes(*hand.arm.end).MiddleOfPalm(*hand.fingers);
    constexpr float step = 0.01f, farthest = 0.2f; // metres
    constexpr float pressed = 0.85f;               // the part of a limb's radius that a firm hand leaves
    float radius = held.isNeck ? held.radius : held.radius * pressed;
    const auto isInside = [&](Vec3 at) {
        return std::ranges::any_of(body, [&](const Capsule& part) { return !part.isLimb && part.DepthOf(at) > 0.0f; });
    };
    while (held.isNeck && radius < farthest && isInside(held.middle + out * radius)) radius += step;
    return {held.middle + out * radius - palm, rotation};
}
