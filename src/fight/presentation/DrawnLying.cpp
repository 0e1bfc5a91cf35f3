#include "fight/presentation/DrawnLying.h"

#include "engine/anim/Reach.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

namespace {

using Way = DrawnLying::Way;
constexpr Way holdsHead{.clip = "Head", .held = {"Head.left", "Head.right"}};
constexpr Way arches{.clip = "Back", .held = {"", "Hips.back"}};
constexpr Way holdsKnee{.clip = "Knee", .held = {"", "ThighL.back@0.85"}}, holdsArm{.clip = "Arm"};
constexpr Way crossesLegs{.clip = "Crossed", .held = {"Spine.front"}};
constexpr Way spread{.clip = "Spread"}, capsized{.clip = "Capsized", .held = {"", "Spine.front"}};
constexpr Way curled{.clip = "Curled", .isOnBack = false, .side = "Side", .held = {"Spine.front", "Hips.front"}};
constexpr Way prone{.clip = "Prone", .isOnBack = false, .side = "Front"};
constexpr Way heap{.clip = "Heap", .isOnBack = false, .side = "Side"};
// of those whom the ropes have thrown on the face
constexpr Way reaches{.clip = "Face", .isOnBack = false}, coversHead{.clip = "FaceHead", .isOnBack = false},
    kneels{.clip = "FaceBelly", .isOnBack = false};

/// How light and heavy fighters lie after the same blow, throw or hold: each time in the next way.
struct Cause
{
    std::array<const Way*, 5> light{}, heavy = light;
    std::string_view hurts = "Back"; // DrawnRise::Start
};
constexpr Cause thrown{{&prone, &arches, &curled, &crossesLegs, &spread},
                       {&capsized, &heap, &spread, &curled, &arches}};
constexpr Cause struckOnHead{
    {&holdsHead, &prone, &crossesLegs, &spread}, {&heap, &holdsHead, &capsized, &spread}, "Head"};
constexpr Cause struckOnChest{{&curled, &crossesLegs, &spread}, {&heap, &capsized, &spread}};
constexpr Cause struckOnBelly{{&curled, &prone, &crossesLegs}, {&curled, &heap, &capsized}};
constexpr Cause heldByLeg{.light = {&holdsKnee, &arches}, .hurts = "Leg"}, heldByArm{{&holdsArm, &crossesLegs}};
constexpr Cause thrownOnFace{{&kneels, &coversHead, &reaches}, {&reaches, &kneels, &coversHead}};
constexpr Cause heldByHead{.light = {&holdsHead, &curled}, .hurts = "Head"}, pinned{{&spread, &crossesLegs, &curled}};

constexpr float never = std::numeric_limits<float>::max();

float SecondsOf(const PlayedClip& played) { return played.place * played.clip.Length(); }

/// Whether the opponent has carried the fighter since this time in the clip.
bool WasCarriedAfter(float time, const PlayedClip& own)
{
    return std::ranges::any_of(own.clip.ownSize,
                               [&](Vec2 key) { return key.y < 1.0f && key.x > time && key.x < SecondsOf(own); });
}

/// What hurts a fighter whom nobody has struck or thrown in this clip.
const Cause& CauseOfHold(const PlayedClip& opponent)
{
    const std::string_view part = HurtBy(opponent);
    return part.empty() ? pinned : part == "Head" ? heldByHead : part == "Forearm" ? heldByArm : heldByLeg;
}

const Cause& CauseOf(const PlayedClip& own, const PlayedClip& opponent)
{
    const ClipBlow* last = nullptr;
    for (const ClipBlow& blow : opponent.clip.blows)
        if (blow.time <= SecondsOf(opponent)) last = &blow;
    if (WasCarriedAfter(last ? last->time : 0.0f, own)) return thrown;
    if (!last) return CauseOfHold(opponent);
    const std::string& spot = last->partnerSpot;
    if (spot.starts_with("Head") || spot.starts_with("Neck")) return struckOnHead;
    return spot.starts_with("Chest") ? struckOnChest : struckOnBelly;
}

/// Seconds until the opponent strikes, lifts or seizes the fighter in the present clips.
float UntilTouched(const PlayedClip& own, const PlayedClip& opponent)
{
    constexpr float same = 0.1f; // seconds within which a blow and the fall belong together
    const float now = SecondsOf(own);
    float next = never, before = 0.0f;
    for (const ClipEvent& event : own.Impacts())
        if (event.function == "OnHit" && event.time > now + same) next = std::min(next, event.time - now);
    for (const Vec2& key : own.clip.ownSize) {
        if (key.y < 1.0f && key.x > now) next = std::min(next, std::max(before - now, 0.0f));
        before = key.x;
    }
    if (opponent.clip.touches)
        for (const ClipTouches::Grip& grip : opponent.clip.touches->grips)
            if (grip.end > now && !grip.partnerSpot.empty()) next = std::min(next, std::max(grip.begin - now, 0.0f));
    return next;
}

/// Whether the chest faces the mat.
bool IsOnFace(const SceneObject& figure)
{
    constexpr float steepest = -0.5f; // 0: the body lies on its side
    const SceneObject* chest = figure.FindDeep("Chest");
    return chest && chest->Forward().y < steepest;
}

/// Lets the root lie below the body as it does when the fighter gets up: in a fall, the root doesn't follow the body at
/// once. The body itself stays where it is. Those who lie on the back have their feet towards the opponent; those on
/// the face have fallen towards the opponent.
void BringBelow(SceneObject& root, SceneObject& hips, const SceneObject& chest, bool isOnFace)
{
    const auto yawOf = [](Vec3 way) { return std::atan2(way.x, way.z); };
    const Vec3 place = hips.Position();
    const Quat turn = hips.Rotation();
    const float yaw = yawOf(chest.Position() - place) - yawOf(isOnFace ? root.Forward() : -root.Forward());
    root.SetRotation(glm::angleAxis(yaw, Vec3(0.0f, 1.0f, 0.0f)) * root.Rotation());
    root.SetPosition({place.x, root.Position().y, place.z});
    hips.SetPosition(place);
    hips.SetRotation(turn);
}

}

bool DrawnLying::FollowRest(const PlayedClip& own, float seconds)
{
    // metres of a body that lies; how far its chest faces up at least, from 0 to 1; metres a second of one that lies
    // still; seconds for which it must do so, and until the end of the clip, so that the fighter doesn't get up at once
    constexpr float low = 0.35f, facing = 0.8f, slowest = 0.12f, longEnough = 0.1f, left = 0.45f;
    const SceneObject *hips = own.figure.FindDeep("Hips"), *chest = own.figure.FindDeep("Chest");
    if (!hips || !chest || seconds <= 0.0f) return false;
    const float speed = glm::distance(std::exchange(m_chest, chest->Position()), chest->Position()) / seconds;
    const bool isStill = hips->Position().y < low && chest->Forward().y > facing && speed < slowest;
    m_still = isStill ? m_still + seconds : 0.0f;
    return own.IsVictim() && !own.clip.IsLooping() && m_still > longEnough && own.clip.Length() - SecondsOf(own) > left;
}

void DrawnLying::Follow(const ControlsScript& fighter, const PlayedClip& own, const PlayedClip& opponent,
                        bool hasLanded, float seconds)
{
    // seconds before the opponent's next touch from which the fighter lies as the clip says again, and seconds for
    // which it is worth while to lie in another way; metres that limbs need, which would go through a kneeling opponent
    constexpr float ahead = 0.45f, longEnough = 1.0f, room = 0.6f;
    const bool isLetGo = FollowRest(own, seconds) && !m_fall && UntilTouched(own, opponent) == never;
    if (isLetGo || (hasLanded && !own.IsAttacker())) {
        constexpr float slowly = 0.55f; // a body that lies still rolls over slowly; a fall goes on in the roll
        m_fall = &own.clip;
        m_pace = isLetGo ? slowly : 1.0f;
        m_isOnFace = !own.clip.touches && IsOnFace(own.figure); // after moves for two, all get up from the back
    }
    const bool isInFall = m_fall == &own.clip;
    if (!isInFall && (m_share <= 0.0f || !own.clip.touches)) m_fall = nullptr;
    const float untilTouched = m_fall ? UntilTouched(own, opponent) : 0.0f;
    m_isFree = m_fall && untilTouched > ahead && !IsUnder(own.figure, opponent.figure, room) && !m_rise.IsShown();
    if (m_share > 0.0f) return;
    m_way = nullptr;
    if (m_isFree && isInFall && untilTouched > longEnough) Choose(fighter, own, opponent, untilTouched < never);
}

void DrawnLying::Choose(const ControlsScript& fighter, const PlayedClip& own, const PlayedClip& opponent,
                        bool isSoonTouched)
{
    constexpr float heavy = 0.55f;
    const Cause& cause = m_isOnFace ? thrownOnFace : CauseOf(own, opponent);
    const auto& ways = own.heft > heavy ? cause.heavy : cause.light;
    const size_t count = ways.size() - static_cast<size_t>(std::ranges::count(ways, nullptr));
    const size_t first = fighter.playerNum == 2 ? 1 : 0; // so that both fighters lie differently after the same throw
    // Pins follow throws and blows. After holds and other pins, fighters get up, or have lost the match.
    const bool isThrown =
        std::ranges::any_of(own.Impacts(), [](const ClipEvent& event) { return event.function == "OnLand"; });
    constexpr float rolling = 0.5f; // seconds that it takes to roll over and to lie there for a moment
    const bool isInHurry = own.clip.Length() - SecondsOf(own) < rolling;
    const bool mustLieOnBack = !m_isOnFace && (isSoonTouched || isInHurry || (isThrown && fighter.CanBePinned()));
    for (size_t i = 0; i < count; ++i) {
        const Way* way = ways[(m_falls + first + i) % count];
        if (way == m_last || (mustLieOnBack && !way->isOnBack)) continue;
        m_way = way;
        break;
    }
    if (!m_way) m_way = &arches;
    ++m_falls;
    m_last = m_way;
    m_hurts = cause.hurts;
    m_since = 0.0f;
    m_clip = Resources::Load<Clip>("animations/lies/" + std::string(m_way->clip));
}

float DrawnLying::UntilRise(const ControlsScript& fighter, const PlayedClip& own) const
{
    constexpr float longEnough = 0.5f; // seconds for which a fallen fighter lies at least
    if (m_fall != &own.clip) return -1.0f;
    const bool isSure = m_isFree && !m_isOnFace && m_since > longEnough && !fighter.CanBePinned() &&
                        !fighter.opControlsScript->outroPlayed;
    return isSure || m_rise.IsShown() ? own.clip.Length() - SecondsOf(own) : -1.0f;
}

void DrawnLying::Draw(const ControlsScript& fighter, const PlayedClip& own, const PlayedClip& opponent, bool hasLanded,
                      float tiredness, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton())) {
        m_fall = nullptr;
        m_share = 0.0f;
        m_rise.End();
    }
    Follow(fighter, own, opponent, hasLanded, seconds);
    const DrawnRise::Start start{.side = m_way ? m_way->side : "", .hurts = m_hurts, .isDrawn = m_way != nullptr};
    m_rise.Follow(fighter, own, start, UntilRise(fighter, own), tiredness, seconds);
    if (!m_way && !m_rise.IsShown()) return;
    constexpr float secondsToCome = 0.2f, secondsToLeave = 0.35f, secondsOffFace = 0.6f; // pushing up the own weight
    m_share = m_isFree ? std::min(m_share + seconds / secondsToCome, 1.0f)
                       : std::max(m_share - seconds / (m_isOnFace ? secondsOffFace : secondsToLeave), 0.0f);
    m_since += m_pace * seconds;
    SceneObject *hips = own.figure.FindDeep("Hips"), *root = own.figure.FindDeep("Root");
    const SceneObject* chest = own.figure.FindDeep("Chest");
    if (!hips || !root || !chest) return;
    const Pose before = root->LocalPose();
    if (m_fall) BringBelow(*root, *hips, *chest, m_isOnFace);
    m_rise.Lay(m_layer, control.currentMirror);
    if (m_way) {
        constexpr float loop = 0.7f; // seconds at which the clip goes on after its end: LOOP in tools/art/lies.py
        const float length = m_clip->Length();
        const float at = m_since < length ? m_since : loop + std::fmod(m_since - loop, length - loop);
        m_layer.BlendTowards(*m_clip, at / length, control.currentMirror, glm::smoothstep(0.0f, 1.0f, m_share));
    }
    const Vec3 place = hips->Position();
    const Quat turn = hips->Rotation();
    root->SetLocalPose(before);
    hips->SetPosition(place);
    hips->SetRotation(turn);
}

void DrawnLying::Hold(const PlayedClip& own) const
{
    if (!m_way || m_share <= 0.0f) return;
    // seconds after which the hands begin to hold, and until they do so firmly; metres from the wrist to the palm's
    // middle, along the hand and out of the palm
    constexpr float begins = 0.15f, seconds = 0.25f, length = 0.075f, thickness = 0.03f;
    const float share = m_share * glm::smoothstep(begins, begins + seconds, m_since);
    for (size_t i = 0; i < m_way->held.size(); ++i) {
        if (m_way->held[i].empty()) continue;
        const Limb arm(own.figure, own.OwnSide(i == 0 ? "HandL" : "HandR"));
        const std::string spot = own.OwnSide(std::string(m_way->held[i]));
        if (!arm) continue;
        const HandAxes axes(*arm.end);
        const Vec3 place = SkinSpots::PlaceOn(own.figure, spot), palm = axes.along * length + axes.palm * thickness;
        arm.Reach(glm::mix(arm.end->Position(), place - arm.end->Rotation() * palm, share));
    }
}
