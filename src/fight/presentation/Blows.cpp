#include "fight/presentation/Blows.h"

#include "engine/anim/Clip.h"
#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

/// A part of the body that strikes: the joint that must reach the opponent, and how much flesh of the striker is around
/// this joint.
struct Weapon
{
    std::string_view limb, tip;
    float thickness;      // metres of flesh between the joint and the opponent's skin
    std::string_view end; // the end of the arm or leg that bends; if empty, the whole body moves
};
constexpr Weapon weapons[] = {
    {"Hand", "Fingers", 0.05f, "Hand"}, {"Forearm", "Hand", 0.05f, "Hand"}, {"Foot", "Foot", 0.08f, "Foot"},
    {"Shin", "Shin", 0.08f, "Foot"},    {"Arm", "Arm", 0.1f, ""},           {"Head", "Head", 0.1f, ""},
};

float Rise(float share) { return glm::smoothstep(0.0f, 1.0f, share); }

// seconds for which a blow stays on the opponent's body, and in which the limb goes back
constexpr float held = 0.03f, after = 0.12f;

/// How far body and limb have gone from the clip's pose to that of the blow. The body steps in first.
struct Arrival
{
    float body = 0.0f, limb = 0.0f;
};
/// Returns how far body and limb have gone at the clip's present moment. Both arrive with the blow; afterwards they
/// follow the struck fighter for a moment.
Arrival ArrivalOf(const ClipBlow& blow, const PlayedClip& striker)
{
    constexpr float step = 0.13f, swing = 0.07f;
    constexpr float early = 0.03f; // seconds by which the fight may count a blow before the picture shows it
    const float passed = striker.place * striker.clip.Length() - blow.time;
    if (passed >= 0.0f) {
        const float left = striker.weight * Rise(1.0f - (passed - held) / after);
        return {left, left};
    }
    // How much of its swing the limb has done in the clip by now, from 0 to 1. The square of this is the share of the
    // additional way to the opponent: it grows slowly at first, since the limb would leap otherwise.
    const float swung = std::clamp(1.0f + (passed + early) / swing, 0.0f, 1.0f);
    return {striker.weight * Rise(1.0f + passed / step), striker.weight * swung * swung};
}

/// A limb on the way to the opponent's skin, or back from it.
class Strike
{
public:
    Strike(SceneObject& figure, std::string_view limb, Lunge::Reach& reach) : m_figure(figure), m_reach(reach)
    {
        if (limb.ends_with('L') || limb.ends_with('R')) m_side = limb.substr(limb.size() - 1);
        const auto weapon = std::ranges::find(weapons, limb.substr(0, limb.size() - m_side.size()), &Weapon::limb);
        if (weapon == std::end(weapons)) return;
        m_tip = figure.FindDeep(std::string(weapon->tip) + m_side);
        m_thickness = weapon->thickness;
        if (!weapon->end.empty()) m_limb = Limb(figure, std::string(weapon->end) + m_side);
        m_isKick = weapon->end == "Foot";
    }

    /// Chooses the place that the limb aims at. Returns how far the body must move with the limb.
    Vec3 AimAt(Vec3 skin, Arrival arrival, Ruling::Outcome outcome)
    {
        if (!m_tip || outcome == Ruling::Outcome::None) return Vec3(0.0f);
        // Distance between the two bodies. It isn't measured from the limb, which comes closer with every frame.
        const float apart = glm::dot(skin - m_figure.Position(), m_figure.Forward());
        // metres between the fighters: up to `near`, the limb is led to the opponent; from `far` on, the blow only hits
        // air
        constexpr float near = 1.7f, far = 1.95f;
        const float nearness = outcome == Ruling::Outcome::Open ? Rise((far - apart) / (far - near)) : 1.0f;
        m_weight = std::max(m_weight, arrival.limb * nearness);
        m_reach.place = skin - m_figure.Forward() * m_thickness;
        return Missing() * arrival.body * nearness;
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
        const Vec3 tip = m_tip->Position(), way = (m_reach.place - tip) * m_reach.weight;
        if (m_limb && m_tip == m_limb.lower.Get())
            PointTo(*m_limb.upper, tip, tip + way);
        else if (m_limb)
            m_limb.Reach(m_limb.end->Position() + way);
        NoteWay();
    }

    bool TakesLeg(const std::string& side) const { return m_isKick && side == m_side; }

private:
    void NoteWay() const
    {
        constexpr float newest = 0.5f;
        const Vec3 tip = m_tip->Position();
        if (m_reach.tip != Vec3(0.0f)) m_reach.way = glm::mix(m_reach.way, tip - m_reach.tip, newest);
        m_reach.tip = tip;
    }

    /// The rest of the way to the opponent that the limb can't reach by itself, so that the body must move.
    Vec3 Missing() const { return m_limb ? m_limb.Missing(m_reach.place, *m_tip) : m_reach.place - m_tip->Position(); }

    SceneObject& m_figure;
    Lunge::Reach& m_reach;
    std::string m_side;
    SceneObject* m_tip = nullptr;
    Limb m_limb;
    float m_thickness = 0.0f;
    bool m_isKick = false;
    float m_weight = 0.0f; // how far the limb should be moved to its goal by now: 0 not at all, 1 completely
};

/// Moves the striker's hips by the lunge. Feet in the air move with them; of those on the mat, only the front one takes
/// a step.
void StepIn(const SceneObject& figure, Lunge& lunge, const std::vector<Strike>& strikes)
{
    SceneObject* hips = figure.FindDeep("Hips");
    if (!hips) return;
    Footing footing(figure);
    std::erase_if(footing.legs, [&](const Footing::Leg& leg) {
        return std::ranges::any_of(strikes, [&](const Strike& it) { return it.TakesLeg(leg.side); });
    });
    const auto front = std::ranges::max_element(
        footing.legs, {}, [&](const Footing::Leg& leg) { return glm::dot(leg.place, figure.Forward()); });
    if (lunge.side.empty() && front != footing.legs.end()) lunge.side = front->side;
    const auto stepping = std::ranges::find(footing.legs, lunge.side, &Footing::Leg::side);
    if (stepping != footing.legs.end()) stepping->place += Vec3(lunge.body.x, lunge.lift, lunge.body.z);
    hips->SetPosition(hips->Position() + lunge.body);
    footing.Stand();
}

std::string SpotOf(const ClipBlow& blow, const PlayedClip& struck, const Ruling& ruling)
{
    return struck.OwnSide(ruling.isBlocked ? "ForearmL.top" : blow.partnerSpot);
}

/// Limits the way to what a body can move without moving its feet.
Vec3 Bounded(Vec3 way)
{
    constexpr float farthest = 0.65f, lowest = -0.2f, highest = 0.1f;
    way.y = std::clamp(way.y, lowest, highest);
    return Towards(Vec3(0.0f), way, farthest);
}

}

std::optional<Vec3> Lunge::Tip() const
{
    constexpr float there = 0.5f;
    for (const auto& [limb, reach] : limbs)
        if (reach.weight > there) return reach.tip;
    return std::nullopt;
}

Vec3 PlaceOf(const ClipBlow& blow, const PlayedClip& struck, const Ruling& ruling)
{
    return SkinSpots::PlaceOn(struck.figure, SpotOf(blow, struck, ruling));
}

void LandBlows(const PlayedClip& striker, const PlayedClip& struck, Ruling ruling, Lunge& lunge, float seconds)
{
    // metres a second that the striker's body moves at most: before the fight has decided on the blow, and afterwards
    constexpr float undecided = 4.7f, decided = 10.0f;
    const float fastest = ruling.outcome == Ruling::Outcome::Counted ? decided : undecided;
    for (const ClipBlow& blow : striker.clip.blows)
        if (ArrivalOf(blow, striker).body > 0.0f) lunge.limbs.try_emplace(striker.OwnSide(blow.limb));
    std::vector<Strike> strikes;
    Vec3 wanted(0.0f);
    for (auto& [limb, reach] : lunge.limbs) {
        Strike& strike = strikes.emplace_back(striker.figure, limb, reach);
        bool isInClip = false;
        for (const ClipBlow& blow : striker.clip.blows)
            if (const Arrival arrival = ArrivalOf(blow, striker);
                arrival.body > 0.0f && striker.OwnSide(blow.limb) == limb) {
                isInClip = true;
                reach.spot = SpotOf(blow, struck, ruling);
                reach.seconds = std::min(blow.time - striker.place * striker.clip.Length(), 0.0f) + held + after;
                wanted += strike.AimAt(PlaceOf(blow, struck, ruling), arrival, ruling.outcome);
            }
        if (isInClip) continue;
        reach.seconds = ruling.outcome == Ruling::Outcome::Counted ? reach.seconds - seconds : 0.0f;
        if (const float left = Rise(reach.seconds / after); left > 0.0f)
            wanted += strike.AimAt(SkinSpots::PlaceOn(struck.figure, reach.spot), {left, left}, ruling.outcome);
    }
    const Vec3 before = std::exchange(lunge.body, Towards(lunge.body, Bounded(wanted), fastest * seconds));
    // the stepping foot's height in metres, and its speed in metres a second
    constexpr float highest = 0.06f, rising = 1.2f;
    const float lift = glm::distance(before, lunge.body) > 0.5f * fastest * seconds ? highest : 0.0f;
    lunge.lift += std::clamp(lift - lunge.lift, -rising * seconds, rising * seconds);
    if (lunge.body != Vec3(0.0f)) {
        StepIn(striker.figure, lunge, strikes);
    } else {
        lunge.side.clear();
        lunge.lift = 0.0f;
    }
    for (const Strike& strike : strikes) strike.Land(seconds);
    std::erase_if(lunge.limbs, [](const auto& limb) { return limb.second.weight <= 0.0f; });
}
