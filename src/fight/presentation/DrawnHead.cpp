#include "fight/presentation/DrawnHead.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/SkinOutline.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <initializer_list>
#include <limits>
#include <utility>

namespace {

/// 0 at `from`, 1 at `to`.
float Share(float value, float from, float to) { return std::clamp((value - from) / (to - from), 0.0f, 1.0f); }

struct Span
{
    float low, high;
};
Span Along(const std::vector<Vec3>& points, Vec3 axis)
{
    const auto [low, high] = std::ranges::minmax(points, {}, [&](Vec3 at) { return glm::dot(at, axis); });
    return {glm::dot(low, axis), glm::dot(high, axis)};
}

/// The shortest way for `other` out of `one`, and out of its way: `other` is about to move by `coming`. Zero if they
/// stay apart. Of two ways that are nearly as short, it is the one on the side of `before`.
Vec3 WayOut(const std::vector<Vec3>& one, const std::vector<Vec3>& other, Vec3 coming, Vec3 before)
{
    // number of directions in which the way out is searched; all are level, since a neck bends the head to the sides
    constexpr int axes = 8;
    Vec3 shortest(0.0f);
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < axes; ++i) {
        const float angle = Pi * static_cast<float>(i) / axes;
        const Vec3 axis{std::cos(angle), 0.0f, std::sin(angle)};
        const Span a = Along(one, axis), b = Along(other, axis);
        const float next = glm::dot(axis, coming), aside = glm::dot(axis, before);
        const float ahead = a.high - b.low - std::min(next, 0.0f), back = b.high + std::max(next, 0.0f) - a.low;
        if (ahead <= 0.0f || back <= 0.0f) return Vec3(0.0f);
        // who only shrinks back from what is coming is still in its way
        for (const auto& [length, cost] : {std::pair{ahead, ahead - aside}, {-back, back + aside}})
            if (cost + std::abs(next) < least) {
                least = cost + std::abs(next);
                shortest = axis * length;
            }
    }
    const Span a = Along(one, Vec3(0.0f, 1.0f, 0.0f)), b = Along(other, Vec3(0.0f, 1.0f, 0.0f));
    return a.high < b.low || b.high < a.low ? Vec3(0.0f) : shortest;
}

/// The turn with which the least of a head or hat is in the opponent's body. `push` tries a turn, and returns how much
/// is inside then and the turn to which the body pushes on. A wide brim can be stuck, where two parts of the body push
/// it back and forth. While more than `unseen` is inside, the search begins again from the next one of `starts`.
template <typename Push>
Vec3 LeastInside(std::initializer_list<Vec3> starts, int rounds, float unseen, const Push& push)
{
    Vec3 best(0.0f);
    float least = std::numeric_limits<float>::max();
    for (Vec3 tried : starts) {
        if (least <= unseen) break;
        for (int round = 0; round < rounds && least > 0.0f; ++round) {
            const auto [inside, next] = push(tried);
            if (inside < least) best = tried;
            least = std::min(least, inside);
            tried = next;
        }
    }
    return best;
}

/// How far `other` must move along `across`, a level way, until nothing of it is in front of `one` or behind it for
/// somebody who looks at right angles to this way. Negative if there is room between them.
float Overlap(const std::vector<Vec3>& one, const std::vector<Vec3>& other, Vec3 across)
{
    float least = std::numeric_limits<float>::max();
    // the line between the two may lean: a brim is above the other face, and a beard beside it
    for (const float rise : {-1.7f, -0.8f, -0.35f, 0.0f, 0.35f, 0.8f, 1.7f}) {
        const Vec3 axis = across + Vec3(0.0f, rise, 0.0f);
        least = std::min(least, Along(one, axis).high - Along(other, axis).low);
    }
    return least;
}

}

bool DrawnHead::IsHeldBy(const PlayedClip& opponent, std::string_view hand)
{
    const auto holds = [&](const ClipTouches::Grip& grip) {
        return (hand.empty() || opponent.OwnSide(grip.hand) == hand) &&
               (grip.partnerSpot.starts_with("Head") || grip.partnerSpot.starts_with("Neck"));
    };
    if (opponent.lead.firmness > 0.0f && (hand.empty() || opponent.lead.hand == hand)) return true;
    return opponent.clip.touches && std::ranges::any_of(opponent.clip.touches->grips, holds);
}

void DrawnHead::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_chest = figure.FindDeep("Chest");
    m_neck = figure.FindDeep("Neck");
    m_head = figure.FindDeep("Head");
    m_hat = figure.FindDeep("Hat");
    const SkinnedMesh* mesh = figure.GetInChildren<SkinnedMesh>();
    if (!mesh || !m_chest || !m_neck || !m_head) return;
    const auto isHat = [&](const SceneObject& bone) { return m_hat && bone.IsBelow(*m_hat); };
    m_outline =
        SkinOutline(*m_head, *mesh, [&](const SceneObject& bone) { return bone.IsBelow(*m_head) && !isHat(bone); });
    if (m_hat) m_hatOutline = SkinOutline(*m_hat, *mesh, isHat);
}

void DrawnHead::Rest(float floorHeight, bool isHeld, float seconds)
{
    if (m_outline.empty()) return;
    constexpr float secondsToRest = 0.2f;
    m_resting = Towards(m_resting, isHeld ? 0.0f : 1.0f, seconds / secondsToRest);
    const float lies = m_resting * Share(std::abs(m_chest->Up().y), 0.55f, 0.3f) *
                       Share(m_chest->Position().y - floorHeight, 0.5f, 0.32f);
    if (lies <= 0.0f) return;
    const Quat neckBefore = m_neck->Rotation(), headBefore = m_head->Rotation();
    const Vec3 way = m_head->ToWorld(skullMiddle) - m_neck->Position();
    const Vec3 axis = glm::normalize(glm::cross(way, Vec3(0.0f, -1.0f, 0.0f)));
    constexpr float highest = 0.35f, lowest = 0.5f; // radians that the head turns up and down at most
    float turned = 0.0f;
    // repeated, since another point of the head may be the lowest one after each turn
    for (int round = 0; round < 3; ++round) {
        const std::vector<Vec3> outline = Outline();
        const Vec3 touching = *std::ranges::min_element(outline, {}, &Vec3::y);
        constexpr float shortest = 0.1f;
        const Vec3 lever = touching - m_neck->Position();
        turned += (touching.y - floorHeight) / std::max(glm::length(Vec2(lever.x, lever.z)), shortest);
        turned = std::clamp(turned, -highest, lowest);
        m_neck->SetRotation(neckBefore);
        m_head->SetRotation(headBefore);
        Tilt(axis, turned * lies);
    }
}

void DrawnHead::KeepApart(DrawnHead& one, DrawnHead& other, float seconds, bool mayMeet)
{
    if (one.m_outline.empty() || other.m_outline.empty()) return;
    // `nearby`: heads that are more metres apart can't touch; `farthest`: how many metres each head is moved at most;
    // `fastest`: how many metres a second
    constexpr float nearby = 1.2f, farthest = 0.15f;
    const float fastest = mayMeet ? 1.2f : 3.0f;
    // Heads that rush at each other bend aside before they meet: so many seconds before, and over so many metres at
    // most.
    constexpr float foresight = 0.12f, widest = 0.5f;
    const Vec3 gap = other.m_head->Position() - one.m_head->Position();
    const Vec3 speed = seconds > 0.0f ? (gap - other.m_gap.value_or(gap)) / seconds : Vec3(0.0f);
    const bool areRushing = !mayMeet && glm::dot(speed, gap) < 0.0f;
    const Vec3 coming = areRushing ? Towards(Vec3(0.0f), speed * foresight, widest) : Vec3(0.0f);
    other.m_gap = gap;
    const auto wayOut = [&](Vec3 shift) {
        std::vector<Vec3> way = other.Outline();
        for (Vec3& point : way) point += shift;
        return WayOut(one.Outline(), way, coming, mayMeet ? Vec3(0.0f) : other.m_evaded + other.m_yielded);
    };
    // A tilt moves the brim of a hat less far than the skull, so one tilt may not be enough to part the heads.
    constexpr int rounds = 4;
    const auto place = [&, neck = std::array{one.m_neck->Rotation(), other.m_neck->Rotation()},
                        head = std::array{one.m_head->Rotation(), other.m_head->Rotation()}](Vec3 way) {
        one.m_neck->SetRotation(neck[0]);
        one.m_head->SetRotation(head[0]);
        other.m_neck->SetRotation(neck[1]);
        other.m_head->SetRotation(head[1]);
        one.MoveBy(-way);
        other.MoveBy(way);
    };
    Vec3 wanted(0.0f);
    if (glm::length(gap) < nearby)
        for (int round = 0; round < rounds; ++round) {
            const Vec3 way = wayOut(Vec3(0.0f)) * 0.5f;
            if (way == Vec3(0.0f)) break;
            wanted = Towards(Vec3(0.0f), wanted + way, farthest);
            place(wanted);
        }
    other.m_evaded = Towards(other.m_evaded, wanted, fastest * seconds);
    one.m_evaded = -other.m_evaded;
    place(other.m_evaded);

    // Where necks aren't enough, the trunks lean aside, too. They come back once there is some room.
    constexpr float ofTrunk = 0.2f, room = 0.04f, back = 0.6f; // metres, metres, metres a second
    const Vec3 missing = glm::length(gap) < nearby && !mayMeet ? wayOut(Vec3(0.0f)) * 0.5f : Vec3(0.0f);
    Vec3& leant = other.m_yielded;
    if (missing != Vec3(0.0f))
        leant = Towards(leant, Towards(Vec3(0.0f), leant + missing, ofTrunk), fastest * seconds);
    else if (leant != Vec3(0.0f) && wayOut(Towards(Vec3(0.0f), -leant, room)) == Vec3(0.0f))
        leant = Towards(leant, Vec3(0.0f), back * seconds);
    one.m_yielded = -leant;
}

void DrawnHead::ShowBoth(DrawnHead& one, DrawnHead& other, Vec3 viewer, bool areLocked, float seconds)
{
    if (one.m_outline.empty() || other.m_outline.empty()) return;
    // the viewer's way from one body to the other, whichever way the heads have already passed each other
    const Vec3 there = viewer - one.m_head->Position(), aside(there.z, 0.0f, -there.x);
    const Vec3 right = aside / std::max(glm::length(aside), 0.01f);
    const bool isToTheRight = glm::dot(other.m_figure->Position() - one.m_figure->Position(), right) > 0.0f;
    const Vec3 across = isToTheRight ? right : -right;
    constexpr float apart = 0.7f, side = 0.45f; // metres between two heads that are apart, and side by side
    const float gap = glm::distance(one.m_head->Position(), other.m_head->Position());
    const float closeness = areLocked ? Share(gap, apart, side) : 0.0f;
    one.TurnOut(viewer, -across, closeness, seconds);
    other.TurnOut(viewer, across, closeness, seconds);
    // metres: between the heads as the viewer sees them; how far the neck moves each head at most, and how far the
    // trunk does; and what nobody sees; seconds by which all this follows later
    constexpr float between = 0.08f, ofNeck = 0.2f, ofTrunk = 0.15f, least = 0.001f, lag = 0.1f;
    const float parted = glm::length(one.m_leant);
    if (closeness <= 0.0f && one.m_parted + parted < least) return;
    const auto missing = [&] {
        const float overlap =
            std::max(Overlap(one.Face(), other.Outline(), across), Overlap(one.Outline(), other.Face(), across));
        return (overlap + between) / 2.0f;
    };
    const float share = 1.0f - std::exp(-seconds / lag);
    one.m_parted = glm::mix(one.m_parted, std::clamp(missing(), 0.0f, ofNeck) * closeness, share);
    one.MoveBy(across * -one.m_parted);
    other.MoveBy(across * one.m_parted);
    const float leaning = std::clamp(parted + missing(), 0.0f, ofTrunk) * closeness;
    other.m_leant = glm::mix(other.m_leant, across * leaning, share);
    one.m_leant = -other.m_leant;
}

void DrawnHead::LeanApart() const
{
    if (m_figure) BendTrunk(*m_figure, m_leant + m_yielded);
}

void DrawnHead::StayInRing(bool isFree, float seconds)
{
    if (m_outline.empty()) return;
    // metres: from the ring's middle to the ropes, the top rope's height with some room, and how far it gives way;
    // where a fighter stands who doesn't climb through the ropes, and how far the shoulders are kept back at most
    constexpr float ropes = 3.05f, top = 1.36f, giving = 0.05f, inside = 2.8f, farthest = 0.4f;
    constexpr float lying = 0.6f, standing = 0.9f; // metres: heights of the chest at which a fighter lies and stands
    constexpr float fastest = 4.0f;                // metres a second
    constexpr int rounds = 4; // after each bend, another point may be the farthest one below the top rope
    const float side = m_chest->Position().x < 0.0f ? -1.0f : 1.0f, height = m_chest->Position().y;
    SceneObject& spine = *m_chest->Parent();
    const auto bend = [&, before = std::array{spine.LocalRotation(), m_chest->LocalRotation()}](float metres) {
        spine.SetLocalRotation(before[0]);
        m_chest->SetLocalRotation(before[1]);
        BendTrunk(*m_figure, {-side * metres, 0.0f, 0.0f});
    };
    float wanted = 0.0f;
    for (int round = 0; round < rounds && isFree && std::abs(m_figure->Position().x) < inside; ++round) {
        float beyond = 0.0f;
        for (const Vec3& point : Outline())
            if (point.y < top) beyond = std::max(beyond, point.x * side - ropes - giving);
        if (beyond <= 0.0f) break;
        wanted = std::min(wanted + beyond, farthest);
        bend(wanted);
    }
    m_inRing = Towards(m_inRing, wanted * Share(height, lying, standing), fastest * seconds);
    bend(m_inRing);
}

/// Turns the face to the viewer, and raises a head that leans to the opponent. `away` is the way from the opponent.
void DrawnHead::TurnOut(Vec3 viewer, Vec3 away, float closeness, float seconds)
{
    // radians: from the face to the viewer, so that both eyes are seen; and how far the head is raised at most
    constexpr float unturned = 0.7f, farthest = 1.0f, secondsToTurn = 0.25f;
    constexpr Vec3 up(0.0f, 1.0f, 0.0f);
    m_turnedOut = Towards(m_turnedOut, closeness, seconds / secondsToTurn);
    TurnTo(viewer, up, unturned, m_turnedOut);
    const float lean = std::asin(std::clamp(-glm::dot(m_head->Up(), away), 0.0f, 1.0f));
    Tilt(glm::cross(up, away), std::min(lean, farthest) * m_turnedOut);
}

void DrawnHead::LeaveTrunk(const Capsules& opponent, float floorHeight, float seconds)
{
    if (m_outline.empty()) return;
    // the widest tilt of the head in radians, and its speed in radians a second
    constexpr float farthest = 0.7f, fastest = 6.0f;
    constexpr float lying = 0.45f, standing = 0.7f; // metres: heights of the chest at which a fighter lies and stands
    // metres by which the chest is above the opponent's trunk if a fighter lies beside the opponent, and on top
    constexpr float beside = 0.08f, onTop = 0.16f;
    constexpr float reach = 0.6f; // how far the highest hat is from the head's joint
    // after each tilt, another point of the head may be the deepest one in the opponent's body
    constexpr int rounds = 8;
    constexpr float aside = 0.45f, unseen = 0.01f; // radians to the sides, and metres
    Capsules trunk;
    for (const Capsule& part : opponent)
        if (!part.isLimb && part.DepthOf(m_head->Position()) > -reach) trunk.push_back(part);
    if (trunk.empty() && m_tilted == Vec3(0.0f)) return;
    const Quat neck = m_neck->Rotation(), head = m_head->Rotation();
    const auto tilt = [&](Vec3 turn) {
        m_neck->SetRotation(neck);
        m_head->SetRotation(head);
        if (const float angle = glm::length(turn); angle > 0.001f) Tilt(turn / angle, angle);
    };
    const auto push = [&](Vec3 turn) {
        tilt(turn);
        Vec3 deepest(0.0f), way(0.0f);
        for (const Vec3& point : Outline())
            if (const Vec3 out = WayOut(point, 0.0f, trunk); glm::length(out) > glm::length(way)) {
                deepest = point;
                way = out;
            }
        const Vec3 lever = deepest - m_neck->Position();
        return std::pair(glm::length(way),
                         Towards(Vec3(0.0f), turn + glm::cross(lever, way) / glm::dot(lever, lever), farthest));
    };
    Vec3 wanted = LeastInside({Vec3(0.0f), {0.0f, -aside, 0.0f}, {0.0f, aside, 0.0f}}, rounds, unseen, push);
    float trunkHeight = floorHeight;
    for (const Capsule& part : trunk) trunkHeight = std::max(trunkHeight, (part.from.y + part.to.y) / 2.0f);
    const float height = m_chest->Position().y;
    wanted *= std::max(Share(height - floorHeight, lying, standing), Share(height - trunkHeight, beside, onTop));
    m_tilted = Towards(m_tilted, wanted, fastest * seconds);
    tilt(m_tilted);
}

void DrawnHead::StopAt(const Capsules& opponent, bool isStriking, float seconds)
{
    if (!m_figure || !m_head) return;
    // metres: radius of the skull, how far the body is kept back at most, and what nobody sees; metres a second at
    // which the body comes forward again
    constexpr float skull = 0.1f, farthest = 0.6f, least = 0.002f, fastest = 1.5f;
    const Vec3 back = -m_figure->Forward(), middle = m_head->ToWorld(skullMiddle);
    float wanted = 0.0f;
    const auto depth = [&] {
        float deepest = 0.0f;
        for (const Capsule& part : opponent)
            if (!part.isLimb) deepest = std::max(deepest, part.DepthOf(middle + back * wanted) + skull);
        return deepest;
    };
    // no way out is shorter than the depth
    while (isStriking && wanted < farthest && depth() > least) wanted += depth();
    m_stopped = std::max(std::min(wanted, farthest), m_stopped - fastest * seconds);
    if (m_stopped > 0.0f) LeanBy(*m_figure, back * m_stopped);
}

void DrawnHead::KeepOut(const PlayedClip& opponent, float seconds)
{
    if (m_outline.empty()) return;
    // speed at which the opponent's hand is moved aside, in metres a second
    constexpr float fastest = 3.0f;
    // `nearest`: metres that the opponent's arm must stay away from the skull's middle; `fingers`: length of the
    // fingers in metres
    constexpr float nearest = 0.15f, fingers = 0.15f;
    const Vec3 middle = m_head->ToWorld(Vec3(0.0f, 0.1f, 0.01f));
    for (size_t i = 0; i < m_aside.size(); ++i) {
        const std::string side = i == 0 ? "L" : "R";
        const Limb arm(opponent.figure, "Hand" + side);
        if (!arm) continue;
        const Vec3 elbow = arm.lower->Position(), hand = arm.end->Position(), bone = hand - elbow;
        const Vec3 reach = bone * (1.0f + fingers / glm::length(bone));
        const float along = std::clamp(glm::dot(middle - elbow, reach) / glm::dot(reach, reach), 0.0f, 1.0f);
        const Vec3 gap = elbow + reach * along - middle;
        const float distance = std::max(glm::length(gap), 0.001f);
        const float depth = IsHeldBy(opponent, arm.end->Name()) ? 0.0f : std::max(nearest - distance, 0.0f);
        // The forearm turns about the elbow to leave the head. The nearer to the elbow it touches the head, the farther
        // its hand must move. If it touches the head nearer than this part of its length, the hand moves no farther.
        constexpr float shortest = 0.5f;
        const Vec3 way = gap / distance * (depth / std::max(along, shortest));
        m_aside[i] = Towards(m_aside[i], way, fastest * seconds);
        if (m_aside[i] != Vec3(0.0f)) arm.Reach(hand + m_aside[i]);
    }
}

void DrawnHead::ShowFace(const PlayedClip& opponent, const BodyVolume& carried, Vec3 viewer, float seconds)
{
    if (m_outline.empty()) return;
    const bool isCarrying = opponent.clip.OwnSizeAt(opponent.place) < 0.5f && m_chest->Up().y > 0.6f;
    // `skull`: radius of the skull in metres; `farthest`: how many metres the head is moved at most; `fastest`: how
    // many metres a second
    constexpr float skull = 0.1f, farthest = 0.06f, fastest = 0.6f;
    Vec3 wanted(0.0f);
    if (isCarrying) wanted = Towards(wanted, WayOut(m_head->ToWorld(skullMiddle), skull, carried.Now()), farthest);
    m_cleared = Towards(m_cleared, wanted, fastest * seconds);
    MoveBy(m_cleared);

    constexpr float secondsToTurn = 0.25f;
    m_shown = Towards(m_shown, isCarrying ? 1.0f : 0.0f, seconds / secondsToTurn);
    TurnTo(viewer, m_neck->Up(), 0.0f, m_shown);
}

void DrawnHead::LookUp(Vec3 viewer, bool holdsDown, float seconds)
{
    if (m_outline.empty()) return;
    // seconds that it takes; radians that the head turns at most, and that always remain, so that nobody stares
    constexpr float secondsToLookUp = 0.45f, widest = 1.0f, left = 0.5f, least = 0.01f;
    m_lookingUp = Towards(m_lookingUp, holdsDown ? 1.0f : 0.0f, seconds / secondsToLookUp);
    const Vec3 ahead = m_head->Forward(), there = glm::normalize(viewer - m_head->Position());
    const Vec3 axis = glm::cross(ahead, there);
    if (m_lookingUp <= 0.0f || glm::length(axis) < least) return;
    const float angle = std::acos(std::clamp(glm::dot(ahead, there), -1.0f, 1.0f));
    Tilt(glm::normalize(axis), std::clamp(angle - left, 0.0f, widest) * glm::smoothstep(0.0f, 1.0f, m_lookingUp));
}

/// Turns the face about the axis `up` until only so many radians are left to the viewer, or a part of this way.
void DrawnHead::TurnTo(Vec3 viewer, Vec3 up, float left, float share)
{
    if (share <= 0.0f) return;
    constexpr float widest = 0.9f, behind = 2.4f; // radians: the widest turn, and from where on the viewer is behind
    // a face that looks along the axis isn't turned, since a little nod would change the side to which it must turn
    constexpr float along = 0.25f, across = 0.6f;
    const auto level = [&](Vec3 way) { return way - up * glm::dot(way, up); };
    const float levelness = Share(glm::length(level(m_head->Forward())), along, across);
    if (levelness <= 0.0f) return;
    const Vec3 ahead = glm::normalize(level(m_head->Forward())),
               there = glm::normalize(level(viewer - m_head->Position()));
    const float angle = std::acos(std::clamp(glm::dot(ahead, there), -1.0f, 1.0f));
    const float side = glm::dot(glm::cross(ahead, there), up) < 0.0f ? -1.0f : 1.0f;
    Tilt(up * side, std::clamp(angle - left, 0.0f, widest) * share * levelness * Share(angle, behind, behind - 0.5f));
}

void DrawnHead::TipHat(const Capsules& opponent, float seconds)
{
    if (m_hatOutline.empty()) return;
    // how far the hat is tipped at most, in radians, and how fast, in radians a second
    constexpr float farthest = 0.9f, fastest = 6.0f;
    constexpr float reach = 0.35f, felt = 0.03f; // metres: from the hat's joint to its edge, and the hat's thickness
    // how much each push on the hat's edge also goes up or down, compared with its whole strength
    constexpr float rise = 0.5f;
    constexpr int rounds = 6;
    constexpr float aside = 0.5f, unseen = 0.002f; // radians to each side, and the sum of squared depths in metres
    const Vec3 middle = m_hat->Position();
    const Quat head = m_head->Rotation();
    Capsules near;
    for (const Capsule& part : opponent)
        if (part.DepthOf(middle) > -reach) near.push_back(part);
    const auto push = [&](Vec3 tip) {
        TurnHat(tip);
        float inside = 0.0f, levers = 0.0f;
        Vec3 turn(0.0f);
        for (const Vec3& point : m_hatOutline) {
            const Vec3 lever = m_hat->LocalRotation() * point, place = middle + head * lever;
            for (const Capsule& part : near) {
                const float depth = part.DepthOf(place) + felt;
                if (depth <= 0.0f) continue;
                inside += depth * depth;
                levers += glm::dot(lever, lever);
                // The opponent's body pushes the hat's edge away. A level push towards the hat's middle wouldn't tip
                // the hat, so each push also goes up, or down if it went down before.
                Vec3 way = glm::normalize(part.WayTo(place)) * head;
                way.y += way.y < 0.0f ? -rise : rise;
                turn += glm::cross(lever, way) * depth * Vec3(1.0f, 0.0f, 1.0f);
            }
        }
        return std::pair(inside, Towards(Vec3(0.0f), tip + turn * (2.0f / std::max(levers, 1e-6f)), farthest));
    };
    const Vec3 wanted =
        LeastInside({Vec3(0.0f), {aside, 0.0f, 0.0f}, {-aside, 0.0f, 0.0f}, {0.0f, 0.0f, aside}, {0.0f, 0.0f, -aside}},
                    rounds, unseen, push);
    m_tipped = Towards(m_tipped, wanted, fastest * seconds);
    TurnHat(m_tipped);
}

void DrawnHead::TurnHat(Vec3 turn)
{
    const float angle = glm::length(turn);
    m_hat->SetLocalRotation(angle > 0.0f ? glm::angleAxis(angle, turn / angle) : Quat(1.0f, 0.0f, 0.0f, 0.0f));
}

std::vector<Vec3> DrawnHead::Outline() const
{
    std::vector<Vec3> points = m_outline;
    for (Vec3& point : points) point = m_head->ToWorld(point);
    for (const Vec3& point : m_hatOutline) points.push_back(m_hat->ToWorld(point));
    return points;
}

/// The points of the head below the brow.
std::vector<Vec3> DrawnHead::Face() const
{
    constexpr float brow = 0.16f; // metres above the head's joint
    std::vector<Vec3> points;
    for (const Vec3& point : m_outline)
        if (point.y < brow) points.push_back(m_head->ToWorld(point));
    return points;
}

/// Tilts the head by this angle. The neck turns a part of the way with it.
void DrawnHead::Tilt(Vec3 axis, float angle)
{
    constexpr float neckShare = 0.6f;
    const Quat head = m_head->Rotation();
    m_neck->SetRotation(glm::angleAxis(angle * neckShare, axis) * m_neck->Rotation());
    m_head->SetRotation(glm::angleAxis(angle, axis) * head);
}

void DrawnHead::MoveBy(Vec3 way)
{
    const Vec3 lever = m_head->ToWorld(Vec3(0.0f, 0.15f, 0.0f)) - m_neck->Position(), axis = glm::cross(lever, way);
    // `least`: smaller movements are left out; `farthest`: the widest tilt of the head in radians
    constexpr float least = 1e-4f, farthest = 0.45f;
    if (glm::length(axis) < least) return;
    Tilt(glm::normalize(axis), std::min(glm::length(way) / glm::length(lever), farthest));
}
