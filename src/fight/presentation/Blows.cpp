#include "fight/presentation/Blows.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>
#include <vector>

namespace {

/// A part of the body that strikes: the joint that must reach the opponent, and how much flesh of the striker is around
/// this joint.
struct Weapon
{
    std::string_view limb, tip;
    float thickness;      // metres of flesh around the joint, and around the joints at its end
    std::string_view end; // the end of the arm or leg that bends; if empty, the whole body moves
};
constexpr Weapon weapons[] = {
    {"Hand", "Fingers", 0.015f, "Hand"},
    {"Forearm", "Hand", 0.04f, "Hand"},
    {"Foot", "Foot", 0.04f, "Foot"},
    {"Shin", "Shin", 0.05f, "Foot"},
    {"Elbow", "Forearm", 0.04f, "Hand"},
    {"Crook", "Hand", 0.04f, "Hand"},
    {"Arm", "Arm", 0.1f, ""},
    {"Head", "Head", 0.1f, ""},
    {"Belly", "Spine", 0.0f, ""},
};

/// Whether the clip is so near to this moment that a hit which counts now must be this blow.
bool IsNow(const ClipBlow& blow, const PlayedClip& striker)
{
    constexpr float near = 0.1f;
    return std::abs(striker.place * striker.clip.Length() - blow.time) < near;
}

constexpr float secondsEarly = 0.03f; // seconds by which the fight may count a blow before the clip shows it

float Rise(float share) { return glm::smoothstep(0.0f, 1.0f, share); }

// seconds for which a blow stays on the opponent's body, and in which the limb goes back
constexpr float held = 0.03f, after = 0.12f;
// seconds for which a limb is kept away from the guard that has stopped it, or from a body that it has missed
constexpr float bouncing = 0.22f;

/// How far body and limb have gone from the clip's pose to that of the blow. The body steps in first.
struct Arrival
{
    float body = 0.0f, limb = 0.0f;
    bool stays = false; // has landed in a move for two, in which the opponent is thrown back from the brow or sole
};
/// Returns how far body and limb have gone at the clip's present moment. Both arrive with the blow; afterwards they
/// follow the struck fighter for a moment. `landed`: the time of the last blow that has landed, which may be a little
/// earlier than the clip shows it.
Arrival ArrivalOf(const ClipBlow& blow, const PlayedClip& striker, float landed = 0.0f, bool staysAway = false)
{
    // seconds before the blow in which the body steps in, and in which the limb swings
    constexpr float shortestStep = 0.16f, longestStep = 0.32f, swing = 0.1f;
    const float step = std::clamp(blow.time - secondsEarly, shortestStep, longestStep);
    const float passed = striker.place * striker.clip.Length() - blow.time;
    const bool hasLanded = blow.time == landed && IsNow(blow, striker);
    if (passed >= 0.0f || hasLanded) {
        const float share = hasLanded ? 1.0f : striker.weight, left = share * Rise(1.0f - (passed - held) / after);
        // a limb that the guard has stopped, or that has missed, stays away until the clip takes it back
        return {left, staysAway ? share * Rise(1.0f - (passed - bouncing) / after) : left};
    }
    // How much of its swing the limb has done in the clip by now, from 0 to 1. The square of this is the share of the
    // additional way to the opponent: it grows slowly at first, since the limb would leap otherwise.
    const float swung = std::clamp(1.0f + (passed + secondsEarly) / swing, 0.0f, 1.0f);
    return {striker.weight * Rise(1.0f + (passed + secondsEarly) / step), striker.weight * swung * swung};
}

/// Where the clip has the joint at this frame, on the figure for which the clip was made; relative to the clip's start.
Vec3 PlaceIn(const ClipTracks& tracks, const std::string& joint, size_t frame)
{
    const Joints& joints = *tracks.joints;
    const auto found = std::ranges::find(joints, joint, &Joint::name);
    Vec3 place(0.0f);
    for (int i = found == joints.end() ? -1 : static_cast<int>(found - joints.begin()); i >= 0 && i != tracks.root;
         i = joints[static_cast<size_t>(i)].parent) {
        const size_t at = static_cast<size_t>(i);
        const auto mover = std::ranges::find(tracks.movers, i);
        const size_t moved = frame * tracks.movers.size() + static_cast<size_t>(mover - tracks.movers.begin());
        place = tracks.rotations[frame * joints.size() + at] * place +
                (mover == tracks.movers.end() ? tracks.rest[at] : tracks.positions[moved]);
    }
    const Pose travel = tracks.Travel(static_cast<float>(frame) / static_cast<float>(std::max(tracks.frames - 1, 1)));
    return travel.position + travel.rotation * place;
}

/// The way that the fighter's own clip carries the joint in the next seconds.
Vec3 WayIn(float seconds, const PlayedClip& played, const std::string& joint)
{
    if (seconds <= 0.0f) return Vec3(0.0f);
    const ClipTracks& tracks = played.clip.Tracks();
    const float last = static_cast<float>(tracks.frames - 1), now = played.place * last;
    const float there = std::min(now + seconds / played.clip.Length() * last, last);
    const auto at = [&](float moment) {
        const size_t frame = static_cast<size_t>(moment), next = std::min(frame + 1, static_cast<size_t>(last));
        return glm::mix(PlaceIn(tracks, joint, frame), PlaceIn(tracks, joint, next), moment - std::floor(moment));
    };
    Vec3 way = at(there) - at(now);
    if (played.isMirrored) way.x = -way.x;
    return played.figure.Rotation() * way;
}

/// A limb on the way to the opponent's skin, or back from it.
class Strike
{
public:
    Strike(SceneObject& figure, std::string_view limb, Lunge::Reach& reach) : m_figure(figure), m_reach(reach)
    {
        if (limb.ends_with('L') || limb.ends_with('R')) m_side = limb.substr(limb.size() - 1);
        if (limb == Lunge::chair) {
            TakeChair();
            return;
        }
        const auto weapon = std::ranges::find(weapons, limb.substr(0, limb.size() - m_side.size()), &Weapon::limb);
        if (weapon == std::end(weapons)) return;
        m_tip = figure.FindDeep(std::string(weapon->tip) + m_side);
        m_thickness = weapon->thickness;
        if (!weapon->end.empty()) m_limb = Limb(figure, std::string(weapon->end) + m_side);
        m_isKick = weapon->end == "Foot";
        m_isHead = weapon->limb == "Head";
        m_isBelly = weapon->limb == "Belly";
        m_isCrook = weapon->limb == "Crook" && m_limb;
    }

    /// Takes into account that the clip itself brings the striker closer until the blow.
    void Foresee(const ClipBlow& blow, const PlayedClip& striker, const PlayedClip& struck)
    {
        if (!m_tip) return;
        const float left = blow.time - secondsEarly - striker.place * striker.clip.Length();
        const std::string joint = m_limb ? m_limb.upper->Name() : m_tip->Name();
        m_coming = WayIn(left, striker, striker.OwnSide(joint));
        m_swinging = WayIn(left + secondsEarly, striker, striker.OwnSide(m_tip->Name()));
        m_isAlone = !striker.clip.touches;
        if (m_isAlone) {
            m_meeting = WayIn(left, struck, "Hips") * Vec3(1.0f, 0.0f, 1.0f);
            m_walking = WayIn(left, striker, "Hips");
        }
        const float there = std::max((blow.time - secondsEarly) / striker.clip.Length(), striker.place);
        const ClipTracks& tracks = striker.clip.Tracks();
        m_travel = tracks.Travel(there).position.z - tracks.Travel(striker.place).position.z;
    }

    /// Keeps the place at which the limb aims on the opponent's skin, wherever the opponent is now.
    void Follow(const SceneObject& struck)
    {
        if (!m_tip || m_reach.spot.empty()) return;
        Vec3 skin = SkinSpots::PlaceOn(struck, m_reach.spot);
        if (const SceneObject* below = struck.FindDeep(m_reach.spot.substr(0, m_reach.spot.find('.')))) {
            // a fighter who lies on the mat is struck from above
            constexpr float steep = 0.7f;
            const Vec3 into = glm::normalize(below->Position() - skin);
            m_way = into.y < -steep ? into : m_figure.Forward();
        }
        // a face that is turned aside is hit on the cheek
        if (const SceneObject* head = m_reach.spot == "Head.front" ? struck.FindDeep("Head") : nullptr) {
            constexpr float skull = 0.1f; // metres
            skin -= m_way * std::max(skull - glm::dot(head->ToWorld(skullMiddle) - skin, m_way), 0.0f);
        }
        m_reach.place = skin - Ahead() - m_way * m_reach.back;
        if (m_isBelly) { // stops when the hips meet, though slim bellies don't yet
            const Vec3 hips = SkinSpots::PlaceOn(m_figure, "Hips.front") + m_reach.place - Tip();
            const float beyond = glm::dot(hips - SkinSpots::PlaceOn(struck, "Hips.front"), m_way);
            m_reach.place -= m_way * std::max(beyond, 0.0f);
        }
    }

    /// Aims the limb at the opponent. Returns how far the body must have moved when the limb arrives.
    Vec3 AimAt(const SceneObject& struck, Arrival arrival, Ruling::Outcome outcome, bool hasMissed = false)
    {
        const bool isDodged = outcome == Ruling::Outcome::Dodged;
        if (!m_tip || outcome == Ruling::Outcome::None || (isDodged && m_reach.spot.empty())) return Vec3(0.0f);
        // Distance between the places at which the fight has the two when the blow lands, since this decides whether it
        // counts.
        const float apart = glm::dot(struck.Position() - m_figure.Position(), m_figure.Forward()) - m_travel;
        // metres between the fighters: up to `near`, the limb is led to the opponent; from `far` on, the blow only hits
        // air, and ends visibly short
        const float near = m_isAlone ? 1.7f : 1.9f, far = m_isAlone ? 1.85f : 2.2f;
        const float nearness = hasMissed                          ? 0.0f
                               : outcome == Ruling::Outcome::Open ? Rise((far - apart) / (far - near))
                                                                  : 1.0f;
        m_weight = std::max(m_weight, arrival.limb * nearness);
        const bool throwsBack = m_isHead || (m_isKick && m_reach.spot.starts_with("Head"));
        if (!isDodged && !(arrival.stays && throwsBack)) Follow(struck);
        if (m_isAlone && nearness < 1.0f) StopShort(arrival.limb, 1.0f - nearness);
        return (LeaveRoom(Missing(), struck) + TooFar()) * nearness;
    }

    /// Moves the limb as close as possible to the opponent's skin, and back again. Both take some time, so that the
    /// limb doesn't leap.
    void Land(float seconds) const
    {
        constexpr float secondsThere = 0.05f, secondsBack = 0.1f;
        if (!m_tip) return;
        m_reach.weight =
            std::clamp(m_weight, m_reach.weight - seconds / secondsBack, m_reach.weight + seconds / secondsThere);
        if (m_reach.weight <= 0.0f) return;
        const Vec3 tip = Tip(), way = (m_reach.place - tip) * m_reach.weight;
        // the crook of an arm moves less than the hand that leads it, so it needs several tries
        const int tries = m_isCrook ? 4 : 1;
        if (m_limb && IsJoint()) {
            const Quat hanging = m_limb.lower->Rotation(); // the shin doesn't swing up with the thigh
            PointTo(*m_limb.upper, tip, tip + way);
            m_limb.lower->SetRotation(hanging);
        }
        for (int i = 0; i < tries && m_limb && !IsJoint(); ++i)
            m_limb.Reach(m_limb.end->Position() + tip + way - Tip());
        if (m_otherArm) m_otherArm.Reach(m_otherArm.end->Position() + way);
        if (m_isKick && !IsJoint()) TurnSole();
        NoteWay();
    }

    /// Bends the trunk if the arm is still too short, although the body has come as near as it can.
    void LeanIn() const
    {
        constexpr float farthest = 0.3f; // metres that the shoulders move at most
        if (SceneObject* neck = m_isHead ? m_figure.FindDeep("Neck") : nullptr) {
            BowTo(m_reach.place.y);
            const Vec3 tip = Tip();
            PointTo(*neck, tip, tip + Towards(Vec3(0.0f), m_reach.place - tip, nodding) * m_weight);
        }
        if (m_limb && !m_isKick) BendTrunk(m_figure, Towards(Vec3(0.0f), Missing(), farthest) * m_weight);
    }

    bool TakesLeg(const std::string& side) const { return m_isKick && side == m_side; }

private:
    /// Keeps a limb off the skin whose blow doesn't count, if the clip would bring it there.
    void StopShort(float arrival, float share)
    {
        constexpr float gap = 0.2f; // metres
        m_reach.place -= m_way * (gap * share);
        if (glm::dot(Tip() + m_coming - m_reach.place, m_way) > 0.0f) m_weight = std::max(m_weight, arrival);
    }

    static constexpr float nodding = 0.08f; // metres that the neck brings the head closer

    /// Strikes with the chair that the fighter holds with both hands.
    void TakeChair()
    {
        m_limb = Limb(m_figure, "HandL");
        m_otherArm = Limb(m_figure, "HandR");
        m_tip = m_limb.end.Get();
    }

    /// What strikes: the crook of a stretched arm, the middle of the skull, the belly's skin, the fists that hold a
    /// chair, otherwise a joint.
    Vec3 Tip() const
    {
        if (m_isHead) return m_tip->ToWorld(skullMiddle);
        if (m_isBelly) return SkinSpots::PlaceOn(m_figure, "Spine.front");
        constexpr float middle = 0.5f;
        if (m_otherArm) return glm::mix(m_tip->Position(), m_otherArm.end->Position(), middle);
        return m_isCrook ? glm::mix(m_tip->Position(), m_limb.lower->Position(), middle) : m_tip->Position();
    }

    /// Turns the sole to what it strikes, as far as the ankle can.
    void TurnSole() const
    {
        constexpr float widest = 0.6f; // how far the sole can look away from the shin's direction
        const Vec3 ankle = m_tip->Position(), shin = glm::normalize(ankle - m_limb.lower->Position()),
                   sole = -m_tip->Up(), goal = glm::normalize(Towards(shin, m_way, widest));
        PointTo(*m_tip, ankle + sole, ankle + glm::mix(sole, goal, m_reach.weight));
    }

    /// The way from what strikes to its foremost skin, such as that of bent fingers or of a sole; to the seat of a
    /// chair.
    Vec3 Ahead() const
    {
        constexpr float seat = 0.5f, lower = 0.08f; // metres from the fists to the middle of the seat, ahead and down
        if (m_otherArm) return m_figure.Forward() * seat - Vec3(0.0f, lower, 0.0f);
        float ahead = 0.0f;
        if (m_limb && !IsJoint() && !m_isCrook)
            for (int i = 0; i < m_tip->ChildCount(); ++i)
                ahead = std::max(ahead, glm::dot(m_tip->Child(i).Position() - m_tip->Position(), m_way));
        constexpr float most = 0.06f; // metres; toes that reach farther ahead bend
        return m_way * (std::min(ahead, most) + m_thickness);
    }

    void NoteWay() const
    {
        constexpr float newest = 0.5f;
        const Vec3 tip = Tip();
        if (m_reach.tip != Vec3(0.0f)) m_reach.way = glm::mix(m_reach.way, tip - m_reach.tip, newest);
        m_reach.tip = tip;
        m_reach.skin = tip + Ahead();
    }

    /// The angle by which the trunk must bow so that a head with this lever to the spine is at this height above it.
    float AngleTo(Vec3 lever, float height) const
    {
        constexpr float widest = 0.7f; // radians
        const float ahead = glm::dot(lever, m_figure.Forward()), length = std::max(std::hypot(ahead, lever.y), 0.01f);
        const float wanted = std::acos(std::clamp(height / length, -1.0f, 1.0f));
        return std::clamp(wanted - std::atan2(ahead, lever.y), -widest, widest);
    }

    Vec3 Side() const { return glm::cross(Vec3(0.0f, 1.0f, 0.0f), m_figure.Forward()); }

    /// Bows until the head is at this height. A head that strikes the other one does it with the brow, not the crown.
    void BowTo(float height) const
    {
        SceneObject *spine = m_figure.FindDeep("Spine"), *chest = m_figure.FindDeep("Chest");
        if (!spine || !chest) return;
        constexpr int rounds = 3; // the chest bows less far than the head's lever says
        float angle = 0.0f;
        const Quat spineBefore = spine->Rotation(), chestBefore = chest->Rotation(), headBefore = m_tip->Rotation();
        const auto bow = [&](float by) {
            spine->SetRotation(glm::angleAxis(by / 2.0f, Side()) * spineBefore);
            chest->SetRotation(glm::angleAxis(by, Side()) * chestBefore);
            if (!m_reach.spot.starts_with("Head")) return;
            constexpr float steepest = 0.5f; // radians
            const Vec3 up = headBefore * Vec3(0.0f, 1.0f, 0.0f);
            const float bowed = std::atan2(glm::dot(up, m_figure.Forward()), up.y);
            m_tip->SetRotation(glm::angleAxis(std::min(steepest - bowed, 0.0f) * m_weight, Side()) * headBefore);
        };
        for (int round = 0; round < rounds; ++round) {
            angle += AngleTo(Tip() - spine->Position(), height - spine->Position().y);
            bow(angle);
        }
        bow(angle * m_weight);
    }

    /// The rest of the way to the opponent that the limb can't reach by itself, so that the body must move.
    Vec3 Missing() const
    {
        const Vec3 place = m_reach.place + m_meeting - m_coming, way = place - Tip();
        if (const SceneObject* spine = m_isHead ? m_figure.FindDeep("Spine") : nullptr) {
            const Vec3 lever = Tip() + m_coming - spine->Position(), goal = m_reach.place - spine->Position();
            const Vec3 missing = goal - glm::angleAxis(AngleTo(lever, goal.y), Side()) * lever;
            return missing - Towards(Vec3(0.0f), missing, nodding);
        }
        if (!m_limb) return way;
        return IsJoint() ? m_limb.Missing(place, *m_tip) : m_limb.Missing(m_limb.end->Position() + way);
    }

    /// Ends the body's way ahead before the two trunks touch. An arm that is too short for a tall opponent stays short.
    Vec3 LeaveRoom(Vec3 way, const SceneObject& struck) const
    {
        const Vec3 ahead = m_figure.Forward();
        const bool isLying = m_way != ahead; // the opponent, who is struck from above
        if (!m_limb || m_isKick || !m_isAlone || isLying) return way;
        constexpr float apart = 0.45f; // metres from the striker's spine to the opponent's skin
        float room = std::numeric_limits<float>::max();
        for (const std::string joint : {"Chest", "Hips"}) {
            const SceneObject* own = m_figure.FindDeep(joint);
            if (!own) continue;
            const Vec3 gap = SkinSpots::PlaceOn(struck, joint + ".front") + m_meeting - own->Position() - m_walking;
            room = std::min(room, glm::dot(gap, ahead) - apart);
        }
        return way - ahead * std::max(glm::dot(way, ahead) - std::max(room, 0.0f), 0.0f);
    }

    /// The way back that the body needs where the clip would bring the limb through the opponent's skin. An arm that
    /// folded up instead would let the two fighters walk into each other.
    Vec3 TooFar() const
    {
        if (!m_limb || !m_isAlone) return Vec3(0.0f);
        constexpr float folding = 0.25f; // metres by which the limb gives way by itself
        const Vec3 ahead = m_figure.Forward();
        return -ahead * std::max(glm::dot(Tip() + m_swinging - m_reach.place - m_meeting, ahead) - folding, 0.0f);
    }

    /// Whether the limb strikes with its middle joint, as with a knee.
    bool IsJoint() const { return m_tip == m_limb.lower.Get(); }

    SceneObject& m_figure;
    Lunge::Reach& m_reach;
    std::string m_side;
    SceneObject* m_tip = nullptr;
    Limb m_limb, m_otherArm;
    Vec3 m_way = m_figure.Forward(); // the way into the opponent's body
    float m_thickness = 0.0f;
    bool m_isKick = false, m_isCrook = false, m_isHead = false, m_isBelly = false;
    Vec3 m_coming{0.0f};    // the way that the clip still carries the striking joint until the blow
    Vec3 m_swinging{0.0f};  // the same for what strikes
    Vec3 m_walking{0.0f};   // the same for the hips
    Vec3 m_meeting{0.0f};   // the way that the opponent's clip carries the opponent until then
    float m_travel = 0.0f;  // metres that the clip still carries the whole striker ahead until then
    bool m_isAlone = false; // whether the clip is for the striker alone
    float m_weight = 0.0f;  // how far the limb should be moved to its goal by now: 0 not at all, 1 completely
};

/// Moves the striker's hips by the lunge. Feet in the air move with them; of those on the mat, only the front one and
/// the one that will kick take a step.
void StepIn(const PlayedClip& striker, Lunge& lunge, const std::vector<Strike>& strikes, float seconds)
{
    const SceneObject& figure = striker.figure;
    SceneObject* hips = figure.FindDeep("Hips");
    if (!hips) return;
    Footing footing(figure);
    const auto isKicking = [&](const Footing::Leg& leg) {
        return std::ranges::any_of(strikes, [&](const Strike& it) { return it.TakesLeg(leg.side); });
    };
    const auto ahead = [&](const Footing::Leg& leg) {
        return isKicking(leg) ? std::numeric_limits<float>::lowest() : glm::dot(leg.place, figure.Forward());
    };
    const auto front = std::ranges::max_element(footing.legs, {}, ahead);
    const bool isHeldBack = glm::dot(lunge.body, figure.Forward()) < 0.0f;
    if ((lunge.side.empty() || isHeldBack) && front != footing.legs.end()) lunge.side = front->side;
    for (Footing::Leg& leg : footing.legs) {
        constexpr float secondsToStep = 0.1f;
        float& share = lunge.steps[leg.side];
        share = Towards(share, leg.side == lunge.side || isKicking(leg) ? 1.0f : 0.0f, seconds / secondsToStep);
        leg.place += Vec3(lunge.body.x, lunge.lift, lunge.body.z) * share;
    }
    // Hands that hold the opponent, such as the head before a headbutt, stay there.
    std::vector<std::pair<Limb, Vec3>> holding;
    for (const char* hand : {"HandL", "HandR"})
        if (const Limb arm(figure, hand); arm) holding.emplace_back(arm, arm.end->Position());
    hips->SetPosition(hips->Position() + lunge.body);
    footing.Stand();
    for (const auto& [arm, place] : holding)
        if (const float firmness = FirmnessOf(arm.end->Name(), striker); firmness > 0.0f)
            arm.Reach(glm::mix(arm.end->Position(), place, firmness));
}

/// The place on the struck body at which the blow aims.
std::string SpotOf(const ClipBlow& blow, const PlayedClip& striker, const PlayedClip& struck, const Ruling& ruling)
{
    if (blow.limb == Lunge::chair) { // comes from above, and so hits the back of a head that is bowed
        const auto height = [&](const char* spot) { return SkinSpots::PlaceOn(struck.figure, spot).y; };
        return height("Head.back") > height("Head.top") ? "Head.back" : "Head.top";
    }
    const std::string aimed = struck.OwnSide(blow.partnerSpot), guard = struck.OwnSide("ForearmL.top");
    if (!ruling.isBlocked) return aimed;
    // An arm that hasn't come up to the guard yet may be half a metre farther away than what it should protect.
    constexpr float behind = 0.1f; // metres
    const Vec3 way = SkinSpots::PlaceOn(struck.figure, guard) - SkinSpots::PlaceOn(struck.figure, aimed);
    return glm::dot(way, striker.figure.Forward()) < behind ? guard : aimed;
}

constexpr float stepSpeed = 6.0f; // metres a second that the striker's body moves at most until the blow lands

/// Returns the share of the way to the opponent that the body must have gone by now, so that it needn't leap when the
/// blow lands. What it has gone for the last blow counts, too. 0 once the blow has been struck.
float SoonestShare(Vec3 way, const ClipBlow& blow, const PlayedClip& striker, const Lunge& lunge)
{
    const float metres = glm::length(way), left = blow.time - secondsEarly - striker.place * striker.clip.Length();
    if (metres <= 0.0f || left <= 0.0f) return 0.0f;
    return std::min(std::max(metres - stepSpeed * left, glm::length(lunge.body)) / metres, 1.0f);
}

/// Limits the way to what a body can move with one step.
Vec3 Bounded(Vec3 way)
{
    constexpr float farthest = 0.95f, lowest = -0.2f, highest = 0.1f;
    way.y = std::clamp(way.y, lowest, highest);
    return Towards(Vec3(0.0f), way, farthest);
}

/// A striker's blows in one frame: each limb aims at the opponent, and the body comes along.
class StrikingFrame
{
public:
    StrikingFrame(const PlayedClip& striker, const PlayedClip& struck, const Ruling& ruling, Lunge& lunge,
                  float seconds)
        : m_striker(striker), m_struck(struck), m_ruling(ruling), m_lunge(lunge), m_frame(seconds),
          m_seconds(ruling.isLanding ? inTime : seconds)
    {}

    void Draw()
    {
        if (m_ruling.isLanding || m_lunge.limbs.empty()) m_lunge.hasEnded = false;
        for (const ClipBlow& blow : m_striker.clip.blows)
            if (ArrivalOf(blow, m_striker).body > 0.0f) m_lunge.limbs.try_emplace(m_striker.OwnSide(blow.limb));
        for (auto& [limb, reach] : m_lunge.limbs) Aim(limb, reach);
        MoveBody();
        for (const Strike& strike : m_strikes) {
            strike.LeanIn();
            strike.Land(m_seconds);
        }
        std::erase_if(m_lunge.limbs, [](const auto& limb) { return limb.second.weight <= 0.0f; });
    }

private:
    // seconds that are enough to arrive, so that a blow which lands is at its goal
    static constexpr float inTime = 0.05f;

    bool HasCounted() const { return m_ruling.outcome == Ruling::Outcome::Counted; }
    bool HasStruck() const { return HasCounted() && !m_ruling.isLanding; }

    void Aim(const std::string& limb, Lunge::Reach& reach)
    {
        Strike& strike = m_strikes.emplace_back(m_striker.figure, limb, reach);
        reach.pause = std::max(reach.pause - m_frame, 0.0f);
        bool isInClip = false;
        for (const ClipBlow& blow : m_striker.clip.blows)
            if (m_striker.OwnSide(blow.limb) == limb) isInClip |= AimFor(blow, strike, reach);
        if (!isInClip) TakeBack(strike, reach);
    }

    /// Aims the limb for this blow. Returns false if the blow is neither on its way nor has just been struck.
    bool AimFor(const ClipBlow& blow, Strike& strike, Lunge::Reach& reach)
    {
        const float now = m_striker.place * m_striker.clip.Length();
        const bool hasLanded = !reach.spot.empty() && reach.landed == blow.time && IsNow(blow, m_striker);
        if (m_ruling.isLanding && IsNow(blow, m_striker)) {
            reach.landed = blow.time;
            reach.pause = m_ruling.hits > 0 ? m_ruling.pause : 0.0f; // the fight only stops for blows that do harm
        }
        if (m_ruling.isLanding || reach.landed != blow.time) reach.isBlocked = m_ruling.isLanding && m_ruling.isBlocked;
        // a blow that the fight hasn't counted by now has missed, even if the striker still comes closer
        constexpr float late = 0.05f;
        const bool hasMissed = m_isAlone && m_ruling.outcome == Ruling::Outcome::Open && now > blow.time + late;
        Arrival arrival = ArrivalOf(blow, m_striker, reach.landed, reach.isBlocked || hasMissed);
        // The face is thrown back in the frame in which the blow lands. A sole that is there already goes on with it as
        // long as both fighters stand still, and then stays.
        constexpr float there = 0.99f;
        const bool isThere = !m_ruling.isLanding || (IsKick(blow.limb) && reach.weight > there),
                   goesOn = KicksHead(blow, m_striker) && reach.pause > 0.0f;
        arrival.stays = !m_isAlone && isThere && !goesOn && reach.landed == blow.time;
        constexpr float farthest = 0.2f, speed = 2.0f; // metres, metres a second
        const bool bounces = reach.isBlocked && !m_ruling.isLanding;
        reach.back = Towards(reach.back, bounces ? farthest : 0.0f, speed * m_seconds);
        if (std::max(arrival.body, arrival.limb) <= 0.0f) return false;
        // the limb stays at the place that it has struck, also if the guard comes up or down meanwhile
        if (!hasLanded && m_ruling.outcome != Ruling::Outcome::Dodged)
            reach.spot = SpotOf(blow, m_striker, m_struck, m_ruling);
        strike.Foresee(blow, m_striker, m_struck);
        reach.seconds = std::min(blow.time - now, 0.0f) + held + after;
        const Vec3 way = strike.AimAt(m_struck.figure, arrival, m_ruling.outcome, hasMissed);
        const bool isPast = hasLanded || now >= blow.time;
        m_isComing |= !isPast;
        m_isOnSkin |= reach.landed == blow.time && now < blow.time + held;
        if (!isPast || !m_lunge.hasEnded)
            m_missing += way * std::max(arrival.body, SoonestShare(way, blow, m_striker, m_lunge));
        m_arriving += arrival.body;
        return true;
    }

    /// Takes back a limb that has struck in an earlier clip.
    void TakeBack(Strike& strike, Lunge::Reach& reach)
    {
        reach.seconds = m_ruling.isLanding ? held + after : HasCounted() ? reach.seconds - m_seconds : 0.0f;
        if (m_ruling.outcome != Ruling::Outcome::Dodged) strike.Follow(m_struck.figure);
        const float left = Rise(reach.seconds / after);
        if (left <= 0.0f) return;
        const Vec3 way = strike.AimAt(m_struck.figure, {left, left}, m_ruling.outcome);
        if (!m_lunge.hasEnded) m_missing += way * left;
        m_arriving += left;
    }

    /// How far from its place in the fight the blows need the body.
    Vec3 Wanted() const
    {
        const Vec3 wanted = Bounded(m_missing / std::max(m_arriving, 1.0f));
        // a striker in the air can't go after the opponent, who flies away
        const bool isFlying = HasStruck() && !m_isOnSkin && Footing(m_striker.figure).legs.empty();
        return isFlying ? Towards(Vec3(0.0f), wanted, glm::length(m_lunge.body)) : wanted;
    }

    /// The metres that the body may go in this frame, if this way is left to where it is wanted.
    float MetresOf(Vec3 left, bool isReturning) const
    {
        // Metres a second that the body moves at most once the blow has counted. Only in clips for two fighters does it
        // leap to the opponent. Otherwise it hardly follows a head that the fist drives back, and the trunk bends
        // instead.
        constexpr float together = 10.0f, following = 3.0f;
        if (!m_isAlone) return (HasCounted() ? together : stepSpeed) * (isReturning ? m_frame : m_seconds);
        // After the blow, the body settles back slowly, and doesn't leap back in the frame in which the blow lands,
        // either: metres a second at most and at least, and in addition to the least for each metre that is left.
        constexpr float settling = 2.0f, least = 0.3f, braking = 10.0f;
        const float fastest = isReturning   ? std::min(settling, least + braking * glm::length(left))
                              : HasStruck() ? following
                                            : stepSpeed;
        if (m_ruling.isLanding || left == Vec3(0.0f)) return fastest * m_frame;
        // metres a second that the body gains in a second on its way back, and on its way to the opponent
        constexpr float calmly = 10.0f, quickly = 100.0f;
        const float speed = std::max(glm::dot(m_lunge.speed, glm::normalize(left)), least);
        return std::min(fastest * m_frame, (speed + (isReturning ? calmly : quickly) * m_frame) * m_frame);
    }

    void MoveBody()
    {
        const Vec3 wanted = Wanted(), before = m_lunge.body;
        const bool isReturning = glm::length(wanted) < glm::length(before);
        m_lunge.hasEnded |= m_isAlone && isReturning && !m_isComing && !m_isOnSkin;
        if (isReturning && m_isAlone && m_isComing) {
            constexpr float lag = 0.045f; // seconds by which a striker stops later before an opponent who comes closer
            m_lunge.body = SmoothDamp(before, wanted, m_lunge.speed, lag, m_frame);
        } else {
            m_lunge.body = Towards(before, wanted, MetresOf(wanted - before, isReturning));
            if (m_frame > 0.0f) m_lunge.speed = (m_lunge.body - before) / m_frame;
        }
        if (m_lunge.body != Vec3(0.0f)) {
            LiftFoot(glm::distance(before, m_lunge.body));
            StepIn(m_striker, m_lunge, m_strikes, m_frame);
        } else {
            m_lunge.side.clear();
            m_lunge.steps.clear();
            m_lunge.lift = 0.0f;
        }
    }

    /// Lifts the stepping foot while the body moves so fast that the foot would be seen to slide.
    void LiftFoot(float metres)
    {
        // the foot's height in metres, and its speed in metres a second; metres a second from which the body is so fast
        constexpr float highest = 0.06f, rising = 1.8f, stepping = 0.6f;
        constexpr float arrived = 0.1f; // metres of the way back at which the foot comes down
        const bool isStepping = glm::length(m_lunge.body) > arrived && metres > stepping * m_seconds;
        m_lunge.lift = Towards(m_lunge.lift, isStepping ? highest : 0.0f, rising * m_seconds);
    }

    const PlayedClip &m_striker, &m_struck;
    const Ruling& m_ruling;
    Lunge& m_lunge;
    const float m_frame;                            // seconds since the last frame
    const float m_seconds;                          // the same for the limbs, which arrive at once when the blow lands
    const bool m_isAlone = !m_striker.clip.touches; // whether the clip is for the striker alone
    std::vector<Strike> m_strikes;
    Vec3 m_missing{0.0f};    // the sum of the ways to the opponent that the limbs can't reach by themselves
    float m_arriving = 0.0f; // how many limbs strike now; with both feet, the body needs to go the way only once
    bool m_isComing = false; // whether a blow is still on its way
    bool m_isOnSkin = false; // whether one has landed, and stays on the opponent's body
};

}

Lunge::Step Lunge::TakeStep()
{
    if (!hasEnded) return {};
    const Vec3 way(body.x, 0.0f, body.z);
    body -= way;
    return {way, std::exchange(steps, {})};
}

const Lunge::Reach* Lunge::Striking() const
{
    constexpr float there = 0.5f;
    for (const auto& [limb, reach] : limbs)
        if (reach.weight > there) return &reach;
    return nullptr;
}

float Lunge::ChairLanded() const
{
    const auto found = limbs.find(std::string(chair));
    return found == limbs.end() ? 0.0f : found->second.weight;
}

bool Landing::Follow(const PlayedClip& striker, const Ruling& ruling)
{
    const float now = striker.place * striker.clip.Length();
    const bool goesOn = std::exchange(m_clip, &striker.clip) == &striker.clip;
    const float before = std::exchange(m_seconds, now);
    const bool countsNow = std::exchange(m_counted, ruling.counted) < ruling.counted;
    const bool strikes = !striker.clip.blows.empty(), hasStruck = std::exchange(m_strikes, strikes);
    // Other hits seize the opponent. A blow may end its clip in the step in which it counts.
    if (!striker.clip.touches) return countsNow && (strikes || hasStruck || ruling.isBlocked);
    // In clips for two fighters, some hits are falls instead of blows, and some blows do no harm.
    return std::ranges::any_of(striker.clip.blows, [&](const ClipBlow& blow) {
        return ruling.hits > 0 ? countsNow && IsNow(blow, striker) : goesOn && before < blow.time && blow.time <= now;
    });
}

bool IsKick(std::string_view joint) { return joint.starts_with("Foot") || joint.starts_with("Shin"); }

bool KicksHead(const ClipBlow& blow, const PlayedClip& striker)
{
    return striker.clip.touches && blow.limb.starts_with("Foot") && blow.partnerSpot.starts_with("Head");
}

bool IsStriking(const PlayedClip& striker, std::string_view end)
{
    constexpr float before = 0.3f, after = 0.01f; // seconds
    const float now = striker.place * striker.clip.Length();
    return std::ranges::any_of(striker.clip.blows, [&](const ClipBlow& blow) {
        const std::string limb = striker.OwnSide(blow.limb);
        const bool isLimb = limb == Lunge::chair || limb.back() == end.back();
        return isLimb && IsKick(limb) == end.starts_with("Foot") && now > blow.time - before && now < blow.time + after;
    });
}

void LandBlows(const PlayedClip& striker, const PlayedClip& struck, Ruling ruling, Lunge& lunge, float seconds)
{
    StrikingFrame(striker, struck, ruling, lunge, seconds).Draw();
}
